namespace Nimbrel.Utilities;

/// <summary>Sets the target frame rate to the display's refresh rate, rounded to a standard rate.</summary>
public static class FrameRateOptimizer
{
    // Tolerance in Hz. For example, a refresh rate of 62 Hz counts as 60 Hz.
    private const int Tolerance = 3;

    private static readonly int[] listRefreshRate = [30, 60, 75, 90, 120, 140, 144, 160, 165, 180, 200, 240];

    public static void Optimize()
    {
        if (App.RefreshRate == 0)
        {
            Log.Error("Refresh Rate is zero, please wait a frame to get refresh rate");
            return;
        }
        App.TargetFrameRate = CalculateAppropriateFrameRate();
        Log.Info($"Refresh Rate: {App.RefreshRate}");
        Log.Info($"TargetFrameRate: {App.TargetFrameRate}");
    }

    public static int CalculateAppropriateFrameRate()
    {
        foreach (var rate in listRefreshRate)
            if (rate + Tolerance >= App.RefreshRate) return rate;
        return App.RefreshRate;
    }
}
