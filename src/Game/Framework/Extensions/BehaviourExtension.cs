using System.Collections;

namespace Vantoria.Framework;

/// <summary>Timer and coroutine helpers for components.</summary>
public static class BehaviourExtension
{
    extension(Component behaviour)
    {
        /// <summary>Runs the action after a delay, in game time unless <paramref name="realTime"/> is true.</summary>
        public Routine StartTimer(float time, Action action, bool realTime = false) => behaviour.StartRoutine(Timer(time, action, realTime));

        /// <summary>
        /// Like <see cref="StartTimer"/>, but also runs while the object is inactive. Only destroying the component cancels the action.
        /// </summary>
        internal void RunAfterDelay(float time, Action action, bool realTime) => NimbrelRx.RunActionDelay(() =>
        {
            if (behaviour.IsAlive()) action();
        }, time, realTime);

        /// <summary>Stops the routine that is stored in a variable, and sets the variable to null.</summary>
        public void StopRoutineIfNotNull(ref Routine? routine)
        {
            behaviour.StopRoutine(routine);
            routine = null;
        }
    }

    private static IEnumerator Timer(float time, Action action, bool realTime)
    {
        if (time != 0f) yield return realTime ? new WaitRealSeconds(time) : new WaitSeconds(time);
        action();
    }
}
