using Nimbrel.UI;

namespace Vantoria.Content;

/// <summary>A condition for showing something, such as a red dot.</summary>
/// <param name="Listen">Subscribes the given callback to events that may change the condition.</param>
public sealed record LiveCondition(Func<bool> IsMet, Func<Action, Disposable?>? Listen = null);

// Rewards, red dots, crossed-out prices, video buttons, goals and star ratings.
public static partial class Kit
{
    /// <summary>Shows a part only while the condition is true.</summary>
    public static SceneObject ShownWhile(this SceneObject part, LiveCondition sign, UiRect? at = null) =>
        Group("sign", at ?? UiRect.Fill(), part, new AutoRefresh(() => part.Active = sign.IsMet(), sign.Listen));

    /// <summary>Shows a red dot on a button or tab while the condition is true.</summary>
    public static SceneObject WithDot(this SceneObject button, LiveCondition sign, float x = 6f, float y = 6f, float size = 30f) =>
        button.With(Picture("ui/badge_dot", UiRect.At(Align.TopRight, x, y, size, size)).Named("dot").With(new Bounce()).ShownWhile(sign));

    /// <summary>Returns a cell with a reward. <see cref="Show"/> marks it as claimable or claimed.</summary>
    public static SceneObject RewardCell(Tone tone, Sprite? icon, UiText amount = default, UiText caption = default, UiRect? at = null) =>
        RewardFrame(tone, at ?? UiRect.Center(134f, 164f),
            Text(caption, 27f, UiRect.Along(Align.Top, 34f, inset: 8f, margin: 8f)).Named("caption"),
            Picture(icon, UiRect.Fill(14f, 47f, 14f, 36f)).Named("icon"),
            Text(amount, 30f, UiRect.Along(Align.Bottom, 38f, inset: 9f, margin: 8f)).Named("amount"));

    /// <summary>Returns a reward cell with custom contents, such as several rewards.</summary>
    public static SceneObject RewardFrame(Tone tone, UiRect at, params ReadOnlySpan<EngineObject?> parts)
    {
        var shine = Picture("fx/rays", UiRect.Center(220f, 220f), Color.Hex("#fff3c890")).Named("shine").With(new Turn { degreesPerSecond = 12f });
        var check = Panel("round_green", UiRect.At(Align.TopRight, 15f, 13f, 40f, 42f), Picture("icon/check", UiRect.Center(23f, 23f, 0f, 2f)))
            .Named("check");
        (shine.Active, check.Active) = (false, false);
        var face = Group("face", UiRect.Fill(), new UiGroup(),
            Panel($"slot_{Name(tone)}", UiRect.Fill()).Named("frame"),
            new SceneObject("light") { UiRect.Fill(8f), new Mask(), shine }).With(parts);
        return Group("reward", at, new RewardCellLook(face, tone, shine, check), face, check);
    }

    /// <summary>Marks the reward in a <see cref="RewardCell"/> as claimable, claimed, or neither.</summary>
    public static SceneObject Show(this SceneObject rewardCell, ReceiveStatus status)
    {
        rewardCell.Require<RewardCellLook>().Status = status;
        return rewardCell;
    }

    /// <summary>Returns the old price of a discounted product, crossed out.</summary>
    public static SceneObject CrossedOut(UiText price, UiRect? at = null, float size = 28f)
    {
        var text = Text(price, size, UiRect.Fill(), Color.Hex("#dfe6ff"));
        // Outlined digits would be unreadable behind the strikethrough line.
        text.Label().OutlineWidth = 0f;
        return Group("old price", at ?? UiRect.Center(size * 3.4f, size * 1.3f), text,
            new SceneObject("strike")
            {
                UiRect.Center(size * 3f, size * 0.08f), new Image { Color = Color.Hex("#ff5a70"), BlocksTouches = false }, new Tilted(6f),
            });
    }

    /// <summary>Returns a button with the icon of video ads. The button plays no ad itself; <paramref name="watch"/> must do so.</summary>
    public static SceneObject AdsButton(UiText words, Action? watch = null, UiRect? at = null, float size = 30f, Tone tone = Tone.Green) =>
        Button(words, watch, tone, at, "item/ads", size).WithGreyEffect();

    /// <summary>Returns a row for a goal. Its parts are named "reward", "small", "title", "button" and "check".</summary>
    /// <param name="small">Small text above the title.</param>
    public static SceneObject GoalRow(
        SceneObject reward, UiText small, UiText title, ProgressBar bar, SceneObject collect, UiRect? at = null)
    {
        const float Left = 118f, Right = 168f;
        var check = Panel("round_green", UiRect.At(Align.Right, -58f, 2f, 52f, 55f), Picture("icon/check", UiRect.Center(28f, 28f, 0f, 2f)))
            .Named("check");
        check.Active = false;
        SetRect(reward, UiRect.At(Align.Left, 14f, 2f, 90f, 90f));
        SetRect(collect, UiRect.At(Align.Right, -14f, 0f, 146f, 64f));
        return Panel("panel", at ?? UiRect.Center(height: 118f), new UiGroup(), reward.Named("reward"),
            Text(small, 27f, UiRect.Along(Align.Top, 34f, inset: 7f, margin: 0f), Soft, Align.Left).Named("small").WithSideMargins(Left, Right),
            Text(title, 28f, UiRect.Along(Align.Top, 36f, inset: 34f, margin: 0f), align: Align.Left).Named("title").WithSideMargins(Left, Right),
            Bar(bar, Tone.Blue, UiRect.Along(Align.Bottom, 40f, inset: 9f, margin: 0f), size: 27f).WithSideMargins(Left, Right),
            collect.Named("button"), check);
    }

    /// <summary>Returns stars for a rating. A click on a star lights all stars up to that one.</summary>
    public static SceneObject StarsToTap(int count, Action<int> chosen, float size = 96f, UiRect? at = null)
    {
        var row = Stars(count, size: size, at: at);
        var starRow = row.Require<DisplayStarUseChild>();
        for (var i = 0; i < count; i++)
        {
            var star = i + 1;
            starRow.m_listStarImage[i].BlocksTouches = true;
            starRow.m_listStarImage[i].Object.With(new Button { Clicked = { () => Choose(star) } }, new ButtonClickEffect_Scale());
        }
        return row;

        void Choose(int star)
        {
            starRow.SetStar(star);
            new SoundData("UI", $"Star {(3 * star + count - 1) / count}").Play();
            chosen(star);
        }
    }

    private static void SetRect(SceneObject part, UiRect at)
    {
        var rect = part.Rect!;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta, rect.AnchoredPosition) =
            (at.AnchorMin, at.AnchorMax, at.Pivot, at.SizeDelta, at.AnchoredPosition);
    }

    /// <summary>Sets the left and right margins of a part that is stretched across its parent.</summary>
    private static SceneObject WithSideMargins(this SceneObject part, float left, float right)
    {
        var rect = part.Rect!;
        (rect.OffsetMin, rect.OffsetMax) = (rect.OffsetMin with { X = left }, rect.OffsetMax with { X = -right });
        return part;
    }
}

/// <summary>Shows in a reward cell whether the reward can be claimed, has been claimed, or neither.</summary>
internal sealed class RewardCellLook(SceneObject face, Tone tone, SceneObject shine, SceneObject check) : Component
{
    private const float ReceivedAlpha = 0.45f;

    /// <summary>Fraction by which a lit cell grows. Wide cells grow by at most <see cref="MaxLitPixels"/>, to stay inside their window.</summary>
    private const float LitGrowth = 0.1f;

    private const float MaxLitPixels = 20f;

    public ReceiveStatus Status
    {
        get;
        set
        {
            field = value;
            var isLit = value == ReceiveStatus.CanReceive;
            face.Require<UiGroup>().Alpha = value == ReceiveStatus.Received ? ReceivedAlpha : 1f;
            face.Find("frame")!.Require<Image>().Sprite = Art.Sprite($"ui/slot_{(isLit ? Tone.Amber : tone).ToString().ToLowerInvariant()}");
            face.Transform.LocalScale = new Vector2(isLit ? 1f + MathF.Min(LitGrowth, MaxLitPixels / face.Rect!.Width) : 1f);
            (shine.Active, check.Active) = (isLit, value == ReceiveStatus.Received);
        }
    } = ReceiveStatus.CannotReceive;
}

/// <summary>Rotates an object by a fixed angle.</summary>
internal sealed class Tilted(float degrees) : Component
{
    protected override void OnWake() => Transform.LocalRotation = degrees;
}
