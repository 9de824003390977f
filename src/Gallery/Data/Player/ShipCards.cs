/*
 * Builds one card per ship, locked or owned, depending on whether the player has unlocked it. Each
 * card turns the game's tables into Offer objects, whose buttons pay through PlayerPage.Buy and
 * then call ShipDI to unlock, upgrade or evolve. An owned ship offers its next power and gun
 * levels first, and evolution only when neither is left.
 */
using Nimbrel.LocalizationSystem;

namespace Vantoria.Gallery;

/// <summary>Cards for unlocking, upgrading and evolving all ships.</summary>
internal static class ShipCards
{
    private static readonly Color LockedTint = new(0.45f, 0.5f, 0.72f);

    // Kit.Cells rebuilds a card when its list element changes, so the elements include the ship's data, which changes with each upgrade.
    public static SceneObject All() => Kit.Cells(UiRect.Fill(8f, 14f, 8f, 14f),
        () => ShipTable.Rows.Select(row => (Row: row, Ship: ShipDI.IsShipUnlocked(row.Id) ? ShipDI.GetShipDataUnlocked(row.Id) : null)),
        craft => craft.Ship is null ? Locked(craft.Row) : Owned(craft.Row, craft.Ship));

    /// <summary>
    /// Common base of both kinds of card. The tier picture is chosen by the first letter of the
    /// tier in lower case, so "S" gives ui/tier_s, and the tier must not be empty.
    /// </summary>
    private static SceneObject Card(ShipRow row, string frame, Color light) => Kit.Panel(frame, UiRect.Center(height: 184f),
        new Spring(),
        Kit.Panel("panel_inner", UiRect.At(Align.Left, 18f, 3f, 138f, 142f), Kit.Picture(row.Icon, UiRect.Fill(12f), light)),
        Kit.Picture($"ui/tier_{char.ToLowerInvariant(row.Tier[0])}", UiRect.At(Align.TopLeft, 4f, 4f, 52f, 58f)),
        Kit.Text(new UiText(row.Id, TextGroup.Name), 34f, UiRect.At(Align.TopLeft, 172f, -14f, 230f, 42f), align: Align.Left));

    /// <summary>
    /// Shows one button for each way to buy the ship. The stars are all filled, since the same
    /// number serves as maximum and value.
    /// </summary>
    private static SceneObject Locked(ShipRow row)
    {
        var offers = new SceneObject("offers")
        {
            UiRect.At(Align.BottomRight, -20f, 26f, 440f, 66f), new HorizontalLayout { Spacing = 8f, Align = Align.Right },
        };
        foreach (var option in row.ListPriceData)
        {
            // Only prices paid in game items can become an Offer. Other kinds of price get no
            // button.
            if (option.priceData is not PriceData_GameItem price) continue;
            // The required level is added to a copy of the record. Until the player reaches it,
            // the button names that level instead of the price.
            var offer = Offer(price, () => ShipDI.UnlockShip(row.Id), "unlock", "unlock ship success") with { RequiredLevel = option.requiredLevel };
            offers.Add(offer.Button(UiRect.Center(140f, 60f)));
        }
        return Card(row, "card_grey", LockedTint).With(
            Kit.Picture("icon/lock", UiRect.At(Align.BottomLeft, 112f, 16f, 44f, 48f)),
            Kit.Stars(row.Star, row.Star, 28f, UiRect.At(Align.TopLeft, 172f, -58f)),
            offers);
    }

    private static SceneObject Owned(ShipRow row, ShipSgData ship)
    {
        var maxEvolution = ShipEvolutionLevelTable.GetMaxEvolutionLevel(row.Id);
        var (power, gun) = (NextPower(row, ship), NextGun(row, ship));
        // Evolution waits until neither upgrade has a next offer and the ship is below its
        // maximum. Its button uses the space of the other two, from 62 to 154 units below the top,
        // so they must not appear together.
        var evolution = power is null && gun is null && ship.evolutionLevel < maxEvolution ? NextEvolution(row, ship) : null;
        return Card(row, "card_blue", Color.White).With(
            Kit.Stars(maxEvolution, ship.evolutionLevel, 32f, UiRect.At(Align.TopRight, -24f, -18f, 190f, 34f)),
            Level("Power {0}/{1}", ship.powerLevel, ShipUpgradePowerTable.GetMaxPowerLevel(row.Id), Tone.Amber, -68f),
            Level("Gun {0}/{1}", ship.maxBulletLevel, ShipUpgradeBulletTable.GetMaxMaxBulletLevel(row.Id), Tone.Blue, -122f),
            power?.Button(UiRect.At(Align.TopRight, -20f, -58f, 216f, 50f)),
            gun?.Button(UiRect.At(Align.TopRight, -20f, -112f, 216f, 50f)),
            evolution?.Button(UiRect.At(Align.TopRight, -20f, -62f, 216f, 92f)));
    }

    private static SceneObject Level(string format, int level, int max, Tone tone, float y) =>
        Kit.Bar(new ProgressBar { Max = max, Value = level, Format = format }, tone, UiRect.At(Align.TopLeft, 172f, y, 220f, 38f));

    /// <summary>
    /// Looks up the row one above the current level: at power 4 it offers level 5. Null means that
    /// there is no such row or that it has no item price, and Owned then treats power as finished.
    /// </summary>
    private static Offer? NextPower(ShipRow row, ShipSgData ship)
    {
        if (ShipUpgradePowerTable.GetRowById(row.Id, ship.powerLevel + 1) is not { PriceDataGameItem: { } price } next) return null;
        var offer = Offer(price, () => ShipDI.UpgradePowerLevel(row.Id), "upgrade", $"Power {next.PowerLevel}");
        return offer with { RequiredLevel = next.RequiredCampaignLevel };
    }

    /// <summary>
    /// Works like NextPower, but the price also includes evolution stones.
    /// </summary>
    private static Offer? NextGun(ShipRow row, ShipSgData ship)
    {
        if (ShipUpgradeBulletTable.GetRowById(row.Id, ship.maxBulletLevel + 1) is not { PriceDataGameItem: { } price } next) return null;
        var offer = Offer(price, () => ShipDI.UpgradeMaxBulletLevel(row.Id), "upgrade", $"Gun {next.BulletLevel}");
        // The list was newly made by Offer, so adding to it leaves the price table alone. An
        // amount of 0 does no harm to the label, as the button lists only amounts above 0.
        offer.Price.Add(new(row.EvolutionStoneId, next.EvolutionStone));
        return offer with { RequiredLevel = next.RequiredCampaignLevel };
    }

    /// <summary>
    /// The stones are looked up by the present level, while the success text names the next one: a
    /// ship at level 1 shows evolution_2. No campaign level is set, so the required level stays 0.
    /// </summary>
    private static Offer NextEvolution(ShipRow row, ShipSgData ship)
    {
        var stones = ShipEvolutionLevelTable.GetEvolutionStoneRequired(row.Id, ship.evolutionLevel);
        var gain = new UiText($"evolution_{ship.evolutionLevel + 1}", TextGroup.Name);
        return new([new(row.EvolutionStoneId, stones)], () => ShipDI.Evolve(row.Id), "evolve", gain);
    }

    /// <summary>
    /// Makes a new, changeable list for each offer, which NextGun relies on.
    /// </summary>
    private static Offer Offer(PriceData_GameItem price, Func<bool> deliver, string reason, UiText success) =>
        new([new(price.gameItemId, price.amount)], deliver, reason, success);
}
