using Utility;

namespace Vantoria.Content.Shop;

/// <summary>Entries for offers on the home page, to the right of the ship.</summary>
internal static class MenuOffers
{
    /// <summary>Time before the end of a pack's offer at which the countdown replaces the discount. Most packs are on offer for a day.</summary>
    private static readonly TimeSpan EndsSoon = TimeSpan.FromHours(3);

    /// <summary>Returns an entry that opens a pack's popup. It is shown only while the pack is on offer.</summary>
    public static MenuEntry Pack(string name, string icon, ButtonShowPackPopup button) => new(name, icon, button.Button_OnClick)
    {
        IsShown = () => button.IsOffered,
        // Several countdowns at once would be restless, so an offer shows one only when it ends soon.
        Caption = () => button.EndOfOffer is { } end && end - Clock.Now < EndsSoon ? GetTimeLeft(end) : $"-{button.Discount}%",
        With = item => item.With(button),
    };

    /// <summary>Menu entry for the starter pack, the most prominent offer.</summary>
    public static MenuEntry StarterPack
    {
        get
        {
            var smoke = new SpriteSheetRunner_Image { listSprite = Art.Sprites("fx/smoke_burst_", 8), sampleRate = 20f, loopCount = 1 };
            var button = new ButtonShowStarterPackPopup { iconStart = smoke };
            var entry = WithCurrentPicture("starter pack", button);
            return entry with
            {
                With = item =>
                {
                    button.iconIdle = item.Find("icon")!.With(Kit.Picture("item/gem_4", UiRect.At(Align.BottomLeft, -3f, 5f, 30f, 30f)),
                        Kit.Picture("item/coin_4", UiRect.At(Align.BottomRight, 3f, 5f, 30f, 30f)));
                    item.Add(Kit.Picture(smoke.listSprite[0], UiRect.At(Align.Top, 0f, 10f, 84f, 84f)).With(smoke));
                    // The smoke must not cover the caption.
                    smoke.Object.SiblingIndex = 0;
                    return entry.With!(AddRays(item));
                },
            };
        }
    }

    public static MenuEntry SalePack => WithCurrentPicture("sale pack", new ButtonShowSalePackPopup());

    /// <summary>Returns an entry whose icon shows the pack that is currently on offer.</summary>
    private static MenuEntry WithCurrentPicture(string name, ButtonShowPackPopup button)
    {
        var entry = Pack(name, "item/gift", button);
        return entry with
        {
            With = item => entry.With!(item).With(new AutoRefresh(() =>
            {
                if (button.PackId is { } id && PackPicture.FindArt(id) is { } art) item.Find("icon")!.Require<Image>().Sprite = Art.Sprite(art);
            })),
        };
    }

    public static MenuEntry NewbieGift => new("newbie gift", "item/newbie_gift", () => PopupNewbieGift.OpenStatic())
    {
        IsShown = () => NewbieGiftDI.IsInMenu,
        Caption = () => NewbieGiftDI.Purchased
            ? new UiText("day x", Math.Min(NewbieGiftDI.MaxDayReceived + 1, NewbieGiftTable.Rows.Count)) : GetTimeLeft(NewbieGiftDI.EndTimeAppear),
        Dot = new LiveCondition(() => NewbieGiftDI.CanClaim, changed => NewbieGiftDI.onReceiveReward.Subscribe(changed)),
    };

    public static MenuEntry PiggyBank => new("piggy bank", "item/piggy_bank", () => PopupPiggyBankMain.OpenStatic())
    {
        IsShown = () => CampaignLevelDI.MaxLevelCompleted >= PiggyBankShower.minLevelShow && !PiggyBankDI.IsPurchased,
        Caption = () =>
        {
            PiggyBankDI.GetMinMaxGemOfCurrentLevel(out _, out var full);
            // No thousands separators, to keep the caption short enough to be readable.
            return $"{PiggyBankDI.GetGemOfCurrentLevel():0}/{full}";
        },
        With = item =>
        {
            // Replace an expired bank only when the menu is loaded. Later, the popup that sells the bank may be open.
            PiggyBankDI.CheckAndResetIfExpirationOrPurchased();
            item.Find("icon")!.With(Kit.Picture("item/gem", UiRect.At(Align.BottomLeft, -4f, 2f, 32f, 32f)));
            // Rays surround the piggy bank only when it is full, because only then can it be bought.
            return AddRays(item, new LiveCondition(() => PiggyBankDI.IsFullProgress));
        },
    };

    private static UiText GetTimeLeft(DateTime end) => $"{ExpirationTimeDisplayer.ToClock(end - Clock.Now)}";

    private static SceneObject AddRays(SceneObject item, LiveCondition? sign = null)
    {
        var light = Kit.Picture("fx/rays", UiRect.Center(124f, 124f, y: 20f), Color.Hex("#ffcf5a50")).With(new Turn { degreesPerSecond = 20f });
        if (sign is not null) light = light.ShownWhile(sign);
        item.Add(light);
        light.SiblingIndex = 0;
        return item;
    }
}
