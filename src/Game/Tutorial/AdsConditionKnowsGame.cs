using Nimbrel.AdsSystem;
using Nimbrel.TutorialSystem;

namespace Vantoria.Tutorial;

/// <summary>Blocks ads until the player has completed the first battle, which is the first tutorial step.</summary>
public sealed class AdsConditionKnowsGame : AdsCondition
{
    public override bool CanShow() => TutorialDI.HasAnyTutorialCompleted(TutorialDI.DefaultCategory);
}
