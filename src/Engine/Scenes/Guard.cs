namespace Nimbrel.Engine;

/// <summary>Runs one callback; what it throws is logged with the object's name and ends only that callback.</summary>
internal static class Guard
{
    public static void Run(Component component, Action<Component> call)
    {
        try
        {
            call(component);
        }
        catch (Exception error)
        {
            Log.Exception(error, component);
        }
    }
}
