namespace Vantoria.Content.UI;

/// <summary>Builds the screen on which a chest is opened.</summary>
public static class PopupOpenGachaChestLook
{
    private const float ChestY = -172f, ItemsY = 300f;
    private static readonly Vector2 CellSize = new(148f, 176f);
    private static readonly SoundData LandSound = new("UI", "Chest Land"), ShakeSound = new("UI", "Chest Shake"),
        OpenSound = new("UI", "Chest Open");

    [Template("View/popup open gacha chest")]
    public static readonly Template<PopupOpenGachaChestManager> View = new(() =>
    {
        var chest = Kit.Picture((Sprite?)null, UiRect.Center(350f, 350f));
        var ground = new SceneObject("ground") { UiRect.Center(350f, 350f, y: ChestY), chest };
        var chargeGlow = Kit.Picture("fx/glow", UiRect.Center(620f, 620f), Kit.Gold.WithAlpha(0f));
        var beams = Kit.Picture("fx/rays", UiRect.Center(1500f, 1500f), Color.Hex("#ffb730")).With(new Turn { degreesPerSecond = -7f });
        var lights = Kit.Group("lights", UiRect.Center(y: ChestY),
            Kit.Picture("fx/rays", UiRect.Center(2400f, 2400f), Color.Hex("#9a4dff90")).With(new Turn { degreesPerSecond = 5f }), beams, chargeGlow);
        var burst = new LightBurst { Reach = 430f, Sparks = 40 };
        var items = Kit.Group("items", UiRect.Center());
        var back = Kit.RoundButton("icon/back", at: UiRect.At(Align.BottomLeft, 40f, 104f, 104f, 110f));
        var chestButtons = ChestButtonsLook.Build(UiRect.At(Align.BottomLeft, 164f, 96f, 516f, 126f),
            new HorizontalLayout { Align = Align.Center, Spacing = 12f, ChildWidth = ChildSize.Expand }, 126f, 42f);
        // This button accepts fast repeated clicks, for players with many chests.
        chestButtons.buttonOpen.AcceptsSecondClick = true;
        var view = Kit.HiddenView(0.2f, 0.2f);
        // The golden light only shines once a chest is about to burst.
        view.ViewEvent.OnOpen.Add(_ =>
        {
            beams.Require<Image>().Alpha = chargeGlow.Require<Image>().Alpha = 0f;
            lights.Rect!.AnchoredPosition = new Vector2(0f, ChestY);
        });
        return Kit.Cover("chest opening", CanvasOrder.Popup, view,
            new RegisterViewQueue(),
            new SceneObject("shade") { UiRect.Fill(-20f), new Image { Color = Color.Hex("#120a3a") } },
            lights, ground, new SceneObject("burst") { UiRect.Center(y: ChestY), burst }, items, chestButtons.Object, back,
            new PopupOpenGachaChestManager
            {
                viewAnim = view,
                chestGraphic = chest,
                chestGraphicPoint = ground,
                chestIcon = chest.Require<Image>(),
                chargeVfx = seconds =>
                {
                    ShakeSound.Play();
                    chargeGlow.Require<Image>().DoFade(0.9f, seconds).SetEase(Ease.InQuad);
                },
                landVfx = () =>
                {
                    LandSound.Play();
                    FadeBeams(0f);
                    MoveLights(ChestY, seconds: 0.3f);
                },
                explosionVfx = items =>
                {
                    FadeBeams(0.63f);
                    OpenSound.Play();
                    GetRevealSound(items).Play();
                    Tweens.Kill(chargeGlow.Require<Image>());
                    chargeGlow.Require<Image>().DoFade(0.35f, 0.6f).SetUnscaled();
                    burst.Play();
                    // The chest has disappeared, so the lights shine on its items.
                    MoveLights(ItemsY, seconds: 0.6f);
                },
                itemReceivedUiContainer = items,
                makeItemReceivedUi = Received,
                getItemPoses = GetItemPoses,
                buttons = chestButtons,
                buttonBack = back.Require<Button>(),
            },
            new BackableTriggerButtonBack { buttonBack = back.Require<Button>() });

        void MoveLights(float y, float seconds)
        {
            Tweens.Kill(lights.Rect!);
            lights.Rect!.DoAnchorMoveY(y, seconds).SetEase(Ease.InOutQuad).SetUnscaled();
        }

        void FadeBeams(float alpha)
        {
            var image = beams.Require<Image>();
            Tweens.Kill(image);
            image.DoFade(alpha, 0.2f).SetUnscaled();
        }
    });

    private static Tone GetTone(GameItem item) => GameItemTable.GetType(item.id) switch
    {
        _ when item.id == GameItemIdCommon.gem => Tone.Amber,
        GameItemType.Money or GameItemType.Normal => Tone.Blue,
        _ => Tone.Violet,
    };

    /// <summary>Returns the sound that is played when the items appear. It depends on the rarest item.</summary>
    private static SoundData GetRevealSound(List<GameItem> items) => new("UI", items.Exists(x => GetTone(x) == Tone.Violet) ? "Reveal Epic"
        : items.Exists(x => GetTone(x) == Tone.Amber) ? "Reveal Rare" : "Reveal Common");

    private static IconAmountUI Received(GameItem item)
    {
        var cell = Kit.RewardCell(GetTone(item), GameItemTable.GetIcon(item.id), $" ", at: UiRect.Center(CellSize.X, CellSize.Y));
        var icon = cell.Find("face/icon")!;
        // This cell has no caption, so the icon also fills the space reserved for one.
        icon.Rect!.OffsetMax = new Vector2(-12f, -14f);
        var itemUi = new IconAmountUI { imageIcon = icon.Require<Image>(), textAmount = cell.Find("face/amount")!.Label() };
        cell.With(itemUi);
        itemUi.Show(item);
        return itemUi;
    }

    /// <summary>Returns the positions of the items above the chest, in an arc or two rows.</summary>
    private static List<ChestItemPose> GetItemPoses(int count)
    {
        if (count <= 5)
        {
            return [.. Enumerable.Range(0, count).Select(i => i - (count - 1) / 2f).Select(x =>
            {
                var (sin, cos) = MathF.SinCos(x * 40f * MathF.PI / 180f);
                return new ChestItemPose(new Vector2(266f * sin, 340f * cos), x == 0f ? 1.28f : 1.12f, -4.5f * x);
            })];
        }
        var upperCount = (count + 1) / 2;
        // The items are as large as the width of the screen allows, up to a maximum.
        var size = Math.Min(1.18f, 660f / upperCount / (CellSize.X + 12f));
        var spacing = (CellSize.X + 12f) * size;
        return [.. Row(upperCount, 194f + (CellSize.Y + 14f) * size), .. Row(count - upperCount, 194f)];

        IEnumerable<ChestItemPose> Row(int count, float height) => Enumerable.Range(0, count).Select(i => i - (count - 1) / 2f)
            .Select(x => new ChestItemPose(new Vector2(spacing * x, height - 9f * x * x), size, -2.5f * x));
    }
}
