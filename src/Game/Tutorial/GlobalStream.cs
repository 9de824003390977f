using Nimbrel.TutorialSystem;

namespace Vantoria;

public static partial class GlobalStream
{
    public static class Tutorial
    {
        public static readonly Subject<OnTutorialCompletedData> onTutorialCompleted = TutorialDI.onTutorialCompleted;
    }
}
