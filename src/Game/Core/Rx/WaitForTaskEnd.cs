/// <summary>Makes a routine wait for a background task. If the task fails, <see cref="Exception"/> is set.</summary>
public sealed class WaitForTaskEnd : FrameWait
{
    public WaitForTaskEnd(Action actionToExecuteInAnotherThread) => task = Task.Run(actionToExecuteInAnotherThread);

    /// <param name="startTask">False if the task is already running.</param>
    public WaitForTaskEnd(Task task, bool startTask)
    {
        this.task = task;
        if (startTask) task.Start(TaskScheduler.Default);
    }

    public Task task { get; }

    public Exception? Exception { get; private set; }

    public override bool KeepWaiting
    {
        get
        {
            if (!task.IsCompleted) return true;
            if (task.IsCanceled) Log.Error("Task Canceled");
            Exception = task.Exception;
            return false;
        }
    }
}
