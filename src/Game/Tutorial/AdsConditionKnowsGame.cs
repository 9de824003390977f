using Nimbrel.AdsSystem;
using Nimbrel.TutorialSystem;

namespace Vantoria.Tutorial;

/// <summary>Nobody sees an ad before he has fought his first battle.</summary>
public sealed class AdsConditionKnowsGame : AdsCondition
{
    public override bool CanShow() => TutorialDI.HasAnyTutorialCompleted(TutorialDI.DefaultCategory);
}
