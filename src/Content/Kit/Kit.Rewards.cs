using Nimbrel.UI;

namespace Vantoria.Content;

/// <summary>Something that stands only while it is true, such as a red dot where a reward waits.</summary>
/// <param name="IsOn">Asked whenever <paramref name="Listen"/> tells, and each time the screen is shown.</param>
/// <param name="Listen">Subscribes what it is given to all that may change the answer.</param>
public sealed record Sign(Func<bool> IsOn, Func<Action, Disposable?>? Listen = null);

// What can be earned and collected: cells with a state, red dots, old prices, videos, rows of goals, stars to tap.
public static partial class Kit
{
    /// <summary>Shows a part only while the sign is on; it springs up when that begins.</summary>
    public static SceneObject ShownWhile(this SceneObject part, Sign sign, UiRect? at = null) =>
        Group("sign", at ?? UiRect.Fill(), part, new AutoRefresh(() => part.Active = sign.IsOn(), sign.Listen));

    /// <summary>A red dot in the upper right corner of a button or a tab.</summary>
    public static SceneObject WithDot(this SceneObject button, Sign sign, float x = 6f, float y = 6f, float size = 30f) =>
        button.With(Picture("ui/badge_dot", UiRect.At(Align.TopRight, x, y, size, size)).Named("dot").With(new Bounce()).ShownWhile(sign));

    /// <summary>
    /// A reward as a card: what and how many, under a line such as "Day 5". <see cref="Show"/> gives it its state: lit, plain, or pale with a check.
    /// </summary>
    public static SceneObject RewardCell(Tone tone, Sprite? icon, UiText amount = default, UiText caption = default, UiRect? at = null) =>
        RewardFrame(tone, at ?? UiRect.Center(134f, 164f),
            Text(caption, 24f, UiRect.Along(Align.Top, 32f, inset: 8f, margin: 8f)).Named("caption"),
            Picture(icon, UiRect.Fill(14f, 47f, 14f, 36f)).Named("icon"),
            Text(amount, 30f, UiRect.Along(Align.Bottom, 38f, inset: 9f, margin: 8f)).Named("amount"));

    /// <summary>The same for a reward of several parts.</summary>
    public static SceneObject RewardFrame(Tone tone, UiRect at, params ReadOnlySpan<EngineObject?> parts)
    {
        var shine = Picture("fx/rays", UiRect.Center(220f, 220f), Color.Hex("#fff3c890")).Named("shine").With(new Turn { degreesPerSecond = 12f });
        var check = Panel("round_green", UiRect.At(Align.TopRight, 15f, 13f, 40f, 42f), Picture("icon/check", UiRect.Center(23f, 23f, 0f, 2f))).Named("check");
        (shine.Active, check.Active) = (false, false);
        var face = Group("face", UiRect.Fill(), new UiGroup(),
            Panel($"slot_{Name(tone)}", UiRect.Fill()).Named("frame"),
            new SceneObject("light") { UiRect.Fill(8f), new Mask(), shine }).With(parts);
        return Group("reward", at, new RewardCellLook(face, tone, shine, check), face, check);
    }

    /// <summary>Gives a <see cref="RewardCell"/> its state.</summary>
    public static SceneObject Show(this SceneObject rewardCell, ReceiveStatus status)
    {
        rewardCell.Require<RewardCellLook>().Status = status;
        return rewardCell;
    }

    /// <summary>What it costs at other times.</summary>
    public static SceneObject StruckOut(UiText price, UiRect? at = null, float size = 28f)
    {
        var text = Text(price, size, UiRect.Fill(), Color.Hex("#dfe6ff"));
        // With an outline and the line across, the digits would be unreadable.
        text.Label().OutlineWidth = 0f;
        return Group("old price", at ?? UiRect.Center(size * 3.4f, size * 1.3f), text,
            new SceneObject("strike")
            {
                UiRect.Center(size * 3f, size * 0.08f), new Image { Color = Color.Hex("#ff5a70"), BlocksTouches = false }, new Tilted(6f),
            });
    }

    /// <summary>Something for a video. The screen writes how many were watched when it takes more than one: "3/5", into <c>x.Label()</c>.</summary>
    public static SceneObject AdsButton(UiText words, Action? watch = null, UiRect? at = null, float size = 30f, Tone tone = Tone.Green) =>
        Button(words, watch, tone, at, "item/ads", size).WithGreyEffect();

    /// <summary>
    /// A goal in a list: its reward, a small line over what is to be done, how far that is, and the button that collects. Named parts:
    /// "small", "title", "reward", "button", "check"; the bar is handed over.
    /// </summary>
    public static SceneObject GoalRow(SceneObject reward, UiText small, UiText title, ProgressBar bar, SceneObject collect, UiRect? at = null)
    {
        var check = Panel("round_green", UiRect.At(Align.Right, -66f, 2f, 52f, 55f), Picture("icon/check", UiRect.Center(28f, 28f, 0f, 2f))).Named("check");
        check.Active = false;
        Place(reward, UiRect.At(Align.Left, 14f, 2f, 90f, 90f));
        Place(collect, UiRect.At(Align.Right, -14f, 0f, 160f, 64f));
        return Panel("panel", at ?? UiRect.Center(height: 118f), new UiGroup(), reward.Named("reward"),
            Text(small, 24f, UiRect.Along(Align.Top, 30f, inset: 7f, margin: 0f), Soft, Align.Left).Named("small").Between(124f, 194f),
            Text(title, 28f, UiRect.Along(Align.Top, 36f, inset: 34f, margin: 0f), align: Align.Left).Named("title").Between(124f, 194f),
            Bar(bar, Tone.Blue, UiRect.Along(Align.Bottom, 34f, inset: 14f, margin: 0f)).Between(122f, 194f),
            collect.Named("button"), check);
    }

    /// <summary>Five stars that light up to the one that is tapped.</summary>
    public static SceneObject StarsToTap(int count, Action<int> chosen, float size = 96f, UiRect? at = null)
    {
        var row = Stars(count, size: size, at: at);
        var lit = row.Require<DisplayStarUseChild>();
        for (var i = 0; i < count; i++)
        {
            var star = i + 1;
            lit.m_listStarImage[i].BlocksTouches = true;
            lit.m_listStarImage[i].Object.With(new Button { Clicked = { () => Choose(star) } }, new ButtonClickEffect_Scale());
        }
        return row;

        void Choose(int star)
        {
            lit.SetStar(star);
            new SoundData("UI", $"Star {(3 * star + count - 1) / count}").Play();
            chosen(star);
        }
    }

    private static void Place(SceneObject part, UiRect at)
    {
        var rect = part.Rect!;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta, rect.AnchoredPosition) = (at.AnchorMin, at.AnchorMax, at.Pivot, at.SizeDelta, at.AnchoredPosition);
    }

    /// <summary>Across its parent, with another margin on each side.</summary>
    private static SceneObject Between(this SceneObject part, float left, float right)
    {
        var rect = part.Rect!;
        (rect.OffsetMin, rect.OffsetMax) = (rect.OffsetMin with { X = left }, rect.OffsetMax with { X = -right });
        return part;
    }
}

/// <summary>The state of a reward as one sees it.</summary>
internal sealed class RewardCellLook(SceneObject face, Tone tone, SceneObject shine, SceneObject check) : Component
{
    private const float Pale = 0.45f, Grown = 1.1f;

    public ReceiveStatus Status
    {
        get;
        set
        {
            field = value;
            var isLit = value == ReceiveStatus.CanReceive;
            face.Require<UiGroup>().Alpha = value == ReceiveStatus.Received ? Pale : 1f;
            face.Find("frame")!.Require<Image>().Sprite = Art.Sprite($"ui/slot_{(isLit ? Tone.Amber : tone).ToString().ToLowerInvariant()}");
            face.Transform.LocalScale = new Vector2(isLit ? Grown : 1f);
            (shine.Active, check.Active) = (isLit, value == ReceiveStatus.Received);
        }
    } = ReceiveStatus.CannotReceive;
}

/// <summary>Stands at an angle.</summary>
internal sealed class Tilted(float degrees) : Component
{
    protected override void OnWake() => Transform.LocalRotation = degrees;
}
