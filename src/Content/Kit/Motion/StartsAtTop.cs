namespace Vantoria.Content;

/// <summary>Scrolls a list back to its top each time the list is shown.</summary>
internal sealed class StartsAtTop : Component
{
    protected override void OnEnabled() => Object.Require<ScrollView>().VerticalPosition = 1f;
}
