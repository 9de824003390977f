
/*
 * Builds the screen through which the user drives the range, and keeps the labels, sliders and
 * toggles that the rest of the class reads and writes. BuildPanel must run before OnStart, which
 * already sets the pace and mounts a gun and so writes to these labels. Arrows and lists both end
 * in ChooseGun or ChooseBullet, the level slider in Refill and the pace slider in SetPace.
 */
namespace Vantoria.Gallery;

// This file contains the panel for choosing the gun, bullet, level and pace, and the performance readout.
internal sealed partial class RangeControl
{
    private Label gunName = null!, bulletName = null!, levelName = null!, paceName = null!, readOut = null!;
    private SceneObject gunList = null!, bulletList = null!;
    private Slider levelSlider = null!;
    private Toggle all = null!, fireBack = null!;

    public SceneObject BuildPanel()
    {
        gunName = Kit.Text("", 27f, UiRect.Fill(62f, 0f, 62f, 0f)).Require<Label>();
        bulletName = Kit.Text("", 27f, UiRect.Fill(62f, 0f, 62f, 0f)).Require<Label>();
        levelName = Kit.Text("", 24f, UiRect.At(Align.BottomLeft, 26f, 22f, 130f, 50f), align: Align.Left).Require<Label>();
        paceName = Kit.Text("", 24f, UiRect.At(Align.BottomLeft, 352f, 22f, 130f, 50f), align: Align.Left).Require<Label>();
        readOut = Kit.Text("", 20f, UiRect.At(Align.TopLeft, 20f, -104f, 500f, 60f), Kit.Soft, Align.TopLeft).Require<Label>();
        var level = Kit.Slider(0f, _ => Refill(), UiRect.At(Align.BottomLeft, 128f, 18f, 200f, 64f));
        // The field is assigned before the range and value are set, because a change of value
        // leads to Refill, which reads levelSlider and writes levelName.
        levelSlider = level.Require<Slider>();
        (levelSlider.Min, levelSlider.Max, levelSlider.WholeNumbers, levelSlider.Value) = (1f, Arsenal.MaxShipLevel, true, 7f);
        var pace = Kit.Slider(1f, SetPace, UiRect.At(Align.BottomLeft, 482f, 18f, 200f, 64f));
        // The first switch acts through its callback, ShowCrowd. The second has none, because
        // OnUpdate reads fireBack in every frame.
        var (allSwitch, backSwitch) = (Kit.Switch(false, ShowCrowd), Kit.Switch(false));
        (all, fireBack) = (allSwitch.Require<Toggle>(), backSwitch.Require<Toggle>());
        // Both lists keep the order of the Arsenal collections, so a button's position in the list
        // is the index passed to ChooseGun or ChooseBullet.
        gunList = Choices(Align.BottomLeft, Arsenal.Guns.Select(x => x.Name), ChooseGun);
        bulletList = Choices(Align.BottomRight, Arsenal.Bullets.Select(x => x.Name), ChooseBullet);
        return new SceneObject("screen")
        {
            new Canvas(),
            readOut.Object,
            Shrink(allSwitch, -104f), Kit.Text($"All at once", 22f, UiRect.At(Align.TopRight, -96f, -104f, 200f, 42f), Kit.Soft, Align.Right),
            Shrink(backSwitch, -150f), Kit.Text($"They fire back", 22f, UiRect.At(Align.TopRight, -96f, -150f, 200f, 42f), Kit.Soft, Align.Right),
            Kit.Panel("panel_dark", UiRect.Along(Align.Bottom, 176f, inset: 6f, margin: 6f),
                Chooser(gunName.Object, UiRect.At(Align.TopLeft, 16f, -14f, 334f, 68f), delta => ChooseGun(gun + delta),
                    () => Toggle(gunList, bulletList)),
                Chooser(bulletName.Object, UiRect.At(Align.TopRight, -16f, -14f, 334f, 68f), delta => ChooseBullet(bullet + delta),
                    () => Toggle(bulletList, gunList)),
                levelName.Object, level, paceName.Object, pace),
            gunList, bulletList,
        };
    }

    /// <summary>Builds the list that opens above the panel to select a gun or bullet directly.</summary>
    private static SceneObject Choices(Align corner, IEnumerable<string> names, Action<int> choose)
    {
        // The button callbacks capture this variable, so it must be declared before the panel that
        // contains them. They read it only when clicked, after it has been assigned.
        SceneObject list = null!;
        list = Kit.Panel("panel", UiRect.At(corner, corner == Align.BottomLeft ? 8f : -8f, 186f, 346f, 800f),
            Kit.List(UiRect.Fill(14f, 18f, 14f, 18f),
                new VerticalLayout { Spacing = 6f, Padding = new Padding(4f, 8f), ChildWidth = ChildSize.Expand },
                [.. names.Select((name, i) =>
                    Kit.Button($"{name}", () => { choose(i); list.Active = false; }, Tone.Blue, UiRect.Center(300f, 66f)))]));
        list.Active = false;
        return list;
    }

    /// <summary>
    /// Closes the other list in either case, so at most one is open.
    /// </summary>
    private static void Toggle(SceneObject list, SceneObject other)
    {
        list.Active = !list.Active;
        other.Active = false;
    }

    /// <summary>
    /// Clicking the box itself opens the list, while the round buttons step by one. The step may
    /// lead past either end, because ChooseGun and ChooseBullet wrap the index.
    /// </summary>
    private static SceneObject Chooser(SceneObject name, UiRect at, Action<int> step, Action open) => Kit.Panel("panel_inner", at,
        new Button { Clicked = { open } },
        name,
        Kit.RoundButton("icon/back", () => step(-1), Tone.Blue, UiRect.At(Align.Left, 4f, 0f, 56f, 60f)),
        Mirror(Kit.RoundButton("icon/back", () => step(1), Tone.Blue, UiRect.At(Align.Right, -4f, 0f, 56f, 60f))));

    /// <summary>
    /// The scale sits on a frame around the control, so the control's own layout is unchanged: 112
    /// by 64 units appear as about 73 by 42, level with the caption beside it.
    /// </summary>
    private static SceneObject Shrink(SceneObject control, float y)
    {
        var frame = new SceneObject("small") { UiRect.At(Align.TopRight, -14f, y, 112f, 64f), control };
        frame.Transform.LocalScale = new Vector2(0.65f);
        return frame;
    }

    /// <summary>
    /// Flips just the picture, to turn the back arrow into a forward arrow. The button must have a
    /// child named "picture".
    /// </summary>
    private static SceneObject Mirror(SceneObject button)
    {
        button.Find("picture")!.Transform.LocalScale = new Vector2(-1f, 1f);
        return button;
    }
}
