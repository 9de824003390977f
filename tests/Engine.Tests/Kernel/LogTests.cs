namespace Engine.Tests.Kernel;

public sealed class LogTests : KernelTest
{
    [Fact]
    public void Logging_to_a_file_resumes_as_soon_as_the_file_can_be_written()
    {
        var folder = Path.Combine(App.DataFolder, "later");
        var path = Path.Combine(folder, "log.txt");
        Log.OpenFile(path);
        try
        {
            Log.Info("lost");
            Directory.CreateDirectory(folder);
            Log.Info("kept");
            Log.OpenFile(path);
            Log.Info("next run");
        }
        finally
        {
            Log.CloseFile();
        }
        Log.Info("afterwards");
        Assert.EndsWith("info: kept", Assert.Single(File.ReadAllLines(path + ".old")));
        Assert.EndsWith("info: next run", Assert.Single(File.ReadAllLines(path)));
    }
}
