namespace Vantoria.Core;

/// <summary>How dates and times are written, in the save as on the screen.</summary>
internal static class DateFormats
{
    public const string Date = "dd-MM-yyyy";
    public const string Time = "HH:mm:ss";
    public const string DateAndTime = Date + " " + Time;
}
