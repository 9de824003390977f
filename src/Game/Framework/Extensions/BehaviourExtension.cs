using System.Collections;

namespace Vantoria.Framework;

/// <summary>Timers on a component, and an easy end for a time line that may not run.</summary>
public static class BehaviourExtension
{
    extension(Component behaviour)
    {
        /// <summary>Runs the action after some game time, or real time; without a time at once.</summary>
        public Routine StartTimer(float time, Action action, bool realTime = false) => behaviour.StartRoutine(Timer(time, action, realTime));

        /// <summary>
        /// As <see cref="StartTimer"/>, but also while the object is switched off. Only the component's end keeps the action from running.
        /// </summary>
        internal void RunLater(float time, Action action, bool realTime) => NimbrelRx.RunActionDelay(() =>
        {
            if (behaviour.IsAlive()) action();
        }, time, realTime);

        /// <summary>Stops the routine that a variable holds, and empties it.</summary>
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
