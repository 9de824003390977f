using Nimbrel.LocalizationSystem;
using Nimbrel.UI;
using Vantoria.UI;

namespace Vantoria.Gallery;

/// <summary>Ships and drones as cards that unlock, upgrade and evolve them.</summary>
internal static class HangarCards
{
    private static readonly Color Asleep = new(0.45f, 0.5f, 0.72f);

    /// <summary>All that a card shows, so that it is made anew when something of it changes.</summary>
    private sealed record Craft(string Id, ShipSgData? Ship, DroneSgData? Drone);

    public static SceneObject Ships() => Kit.Cells(UiRect.Fill(8f, 14f, 8f, 14f),
        () => ShipTable.Rows.Select(row => new Craft(row.Id, ShipDI.IsShipUnlocked(row.Id) ? ShipDI.GetShipDataUnlocked(row.Id) : null, null)),
        craft => ShipCard(ShipTable.GetRowById(craft.Id)!, craft.Ship));

    public static SceneObject Drones() => Kit.Cells(UiRect.Fill(8f, 14f, 8f, 14f),
        () => DroneTable.Rows.Select(row => new Craft(row.Id, null, DroneDI.GetDroneDataUnlocked(row.Id))),
        craft => DroneCard(DroneTable.GetRowById(craft.Id)!, craft.Drone), columns: 3, size: Kit.CardSize + new Vector2(0f, 14f));

    private static SceneObject ShipCard(ShipRow row, ShipSgData? ship)
    {
        var card = Kit.Panel(ship is null ? "card_grey" : "card_blue", UiRect.Center(height: 184f),
            new Spring(),
            Kit.Panel("panel_inner", UiRect.At(Align.Left, 18f, 3f, 138f, 142f), Kit.Picture(row.Icon, UiRect.Fill(12f), ship is null ? Asleep : null)),
            Kit.Picture($"ui/tier_{char.ToLowerInvariant(row.Tier[0])}", UiRect.At(Align.TopLeft, 4f, 4f, 52f, 58f)),
            Kit.Text(new Words(row.Id, TextGroup.Name), 34f, UiRect.At(Align.TopLeft, 172f, -14f, 230f, 42f), align: Align.Left));
        if (ship is null)
            return card.With(Kit.Picture("icon/lock", UiRect.At(Align.BottomLeft, 112f, 16f, 44f, 48f)), Kit.Stars(row.Star, row.Star, 28f, UiRect.At(Align.TopLeft, 172f, -58f)), Offers(row));

        return card.With(
            Kit.Stars(ShipEvolutionLevelTable.GetMaxEvolutionLevel(row.Id), ship.evolutionLevel, 32f, UiRect.At(Align.TopRight, -24f, -18f, 190f, 34f)),
            Level("Power {0}/{1}", ship.powerLevel, ShipUpgradePowerTable.GetMaxPowerLevel(row.Id), Tone.Amber, -62f),
            Level("Gun {0}/{1}", ship.maxBulletLevel, ShipUpgradeBulletTable.GetMaxMaxBulletLevel(row.Id), Tone.Blue, -116f),
            PowerButton(row.Id, ship), GunButton(row, ship),
            ShipDI.IsReachMaxPowerLevel(row.Id) && ShipDI.IsReachMaxBulletLevel(row.Id) ? EvolveButton(row, ship) : null);
    }

    private static SceneObject Level(string format, int level, int max, Tone tone, float y) =>
        Kit.Bar(new ProgressBar { Max = max, Value = level, Format = format }, tone, UiRect.At(Align.TopLeft, 172f, y - 6f, 220f, 38f));

    private static SceneObject Offers(ShipRow row)
    {
        var offers = Kit.Group("offers", UiRect.At(Align.BottomRight, -20f, 26f, 440f, 66f), new HorizontalLayout { Spacing = 8f, Align = Align.Right });
        foreach (var offer in row.ListPriceData)
            if (offer.priceData is PriceData_GameItem price)
                offers.Add(PayButton([new(price.gameItemId, price.amount)], offer.requiredLevel, () => ShipDI.UnlockShip(row.Id), "unlock", "unlock ship success", UiRect.Center(140f, 60f)));
        return offers;
    }

    private static SceneObject? PowerButton(string shipId, ShipSgData ship)
    {
        if (ShipUpgradePowerTable.GetRowById(shipId, ship.powerLevel + 1) is not { PriceDataGameItem: { } price } next) return null;
        return PayButton([new(price.gameItemId, price.amount)], next.RequiredCampaignLevel, () => ShipDI.UpgradePowerLevel(shipId), "upgrade", $"Power {next.PowerLevel}", RightAt(-58f));
    }

    private static SceneObject? GunButton(ShipRow row, ShipSgData ship)
    {
        if (ShipUpgradeBulletTable.GetRowById(row.Id, ship.maxBulletLevel + 1) is not { PriceDataGameItem: { } price } next) return null;
        return PayButton([new(price.gameItemId, price.amount), new(row.EvolutionStoneId, next.EvolutionStone)], next.RequiredCampaignLevel,
            () => ShipDI.UpgradeMaxBulletLevel(row.Id), "upgrade", $"Gun {next.BulletLevel}", RightAt(-112f));
    }

    private static SceneObject? EvolveButton(ShipRow row, ShipSgData ship)
    {
        if (ShipDI.IsReachMaxEvolutionLevel(row.Id)) return null;
        var stones = ShipEvolutionLevelTable.GetEvolutionStoneRequired(row.Id, ship.evolutionLevel);
        return PayButton([new(row.EvolutionStoneId, stones)], 0, () => ShipDI.Evolve(row.Id), "evolve",
            new Words($"evolution_{ship.evolutionLevel + 1}", TextGroup.Name), UiRect.At(Align.TopRight, -20f, -62f, 216f, 92f), Tone.Violet);
    }

    private static UiRect RightAt(float y) => UiRect.At(Align.TopRight, -20f, y, 216f, 50f);

    private static SceneObject DroneCard(DroneRow row, DroneSgData? drone)
    {
        var isFull = drone?.powerLevel >= DroneDI.maxPowerLevel;
        var upgrade = DroneUpgradeTable.GetRowById(row.Id);
        var button = isFull ? null : drone is null
            ? PayButton([new("fragment", row.Fragment)], 0, () => DroneDI.UnlockDrone(row.Id), "unlock", "unlock drone success")
            : PayButton([new("fragment", upgrade?.Fragment ?? 0)], 0, () => DroneDI.UpgradePowerLevel(row.Id), "upgrade", $"Power {drone.powerLevel + 1}");
        var title = drone is null ? new Words(row.Id, TextGroup.Name) : (Words)$"{row.Name} {drone.powerLevel}";
        return Kit.Card(drone is null ? Tone.Grey : Tone.Blue, row.Icon, title, button).With(new Spring());
    }

    /// <summary>Shows a whole price. Until the campaign is far enough it names the level instead.</summary>
    private static SceneObject PayButton(List<GameItem> price, int requiredLevel, Func<bool> deliver, string reason, Words success, UiRect? at = null, Tone? tone = null)
    {
        price.RemoveAll(item => item.amount <= 0f);
        var button = Kit.Button("", () => PlayerPage.Buy(price, deliver, reason, success), tone ?? (price.Exists(item => item.id == "gem") ? Tone.Violet : Tone.Amber),
            at ?? UiRect.Center(180f, 60f), size: 28f).ThatCanBeGrey();
        var (words, grey) = (button.Label(), button.Need<GreyEffect>());
        return button.With(new UpToDate(() =>
        {
            var isOpen = CampaignLevelDI.MaxLevelCompleted >= requiredLevel;
            words.Text = isOpen ? string.Join("  ", price.Select(item => $"{PlayerPage.Icon(item.id)} {item.amount:#,##0}")) : new Words("level x", requiredLevel).ToString();
            grey.IsGrey = !isOpen || !Purchase.IsEnough(price);
        }, PlayerHoldings.All.Listen));
    }

    /// <summary>What is new or better springs into its place.</summary>
    private sealed class Spring : Component
    {
        protected override void OnStart()
        {
            Transform.LocalScale = new Vector2(0.9f);
            Transform.DoScale(1f, 0.3f).SetEase(Ease.OutBack).SetUnscaled();
        }
    }
}
