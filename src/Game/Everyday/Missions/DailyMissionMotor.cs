namespace Vantoria.Missions;

/// <summary>Tracks the progress of one daily mission on the days when it is active.</summary>
public abstract class DailyMissionMotor : MissionMotor
{
    protected sealed override float StoredProgress => DailyMissionDI.GetProgressPure(missionId);

    public void StopMotor()
    {
        if (!started) return;
        started = false;
        ExecuteStopMotor();
    }

    public sealed override void PlusProgress(float amount) => DailyMissionDI.PlusProgressPure(missionId, amount);

    protected virtual void ExecuteStopMotor() => disposables.Dispose();
}
