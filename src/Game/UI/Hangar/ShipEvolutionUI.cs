using System.Globalization;
using Nimbrel.ToastSystem;

namespace Vantoria.UI;

/// <summary>Panel that lets the player evolve a ship whose upgrades are all at the highest level.</summary>
public sealed class ShipEvolutionUI : Component
{
    public required SceneObject textTitleMaxEvolution { get; init; }
    public required Button buttonEvolve { get; init; }
    public required Label textPrice { get; init; }
    public required Image imageEvolutionStoneIcon { get; init; }

    public required List<EvolutionFeatureCellUI> listEvolutionFeatureCellUI { get; init; }

    /// <summary>Plays the evolution effect. Called with the ship's id.</summary>
    public Action<string>? upgradeVfx { get; init; }

    public Action? onEvolve { get; set; }
    public string currentShipId { get; private set; } = "";

    private static string GetStoneId(string shipId) => ShipTable.GetEvolutionStoneId(shipId) ?? "";

    private int StonesNeeded => ShipEvolutionLevelTable.GetEvolutionStoneRequired(currentShipId, ShipDI.GetEvolutionLevel(currentShipId));

    public void SetShipId(string shipId)
    {
        currentShipId = shipId;
        if (ShipDI.GetShipDataUnlocked(shipId) is not { } ship) return;
        var level = ship.evolutionLevel;
        var isMax = ShipDI.IsReachMaxEvolutionLevel(shipId);
        textTitleMaxEvolution.Active = isMax;
        buttonEvolve.Object.Active = !isMax;
        if (!isMax)
        {
            textPrice.Text = StonesNeeded.ToString(CultureInfo.InvariantCulture);
            imageEvolutionStoneIcon.Sprite = GameItemTable.GetIcon(GetStoneId(shipId));
        }
        for (var i = 0; i < listEvolutionFeatureCellUI.Count; i++) listEvolutionFeatureCellUI[i].SetUnlocked(i < level - 1);
    }

    protected override void OnWake() => buttonEvolve.Clicked.Add(Evolve);

    private void Evolve()
    {
        var (ship, stone, needed) = (currentShipId, GetStoneId(currentShipId), StonesNeeded);
        if (GameItemDI.GetAmountInt(stone) < needed)
        {
            textPrice.DoBlinkMissing();
            ToastMultiple.Show_L_UI("not enough evolution stone");
            return;
        }
        if (!HangarPurchase.TryBuy([new(stone, needed)], () => ShipDI.Evolve(ship), "", "")) return;
        SetShipId(ship);
        onEvolve?.Invoke();
        upgradeVfx?.Invoke(ship);
    }
}

/// <summary>Cell that shows a feature unlocked by an evolution of the ship.</summary>
public sealed class EvolutionFeatureCellUI : Component
{
    public required Label textTitle { get; init; }
    public required Label textDescription { get; init; }
    public required SceneObject lockMark { get; init; }
    public required SceneObject unlockMark { get; init; }
    public Color textColorLock { get; init; } = new(0.5f, 0.5f, 0.5f);
    public Color textColorUnlock { get; init; } = new(0f, 1f, 0f);

    public void SetUnlocked(bool unlocked)
    {
        textTitle.Color = textDescription.Color = unlocked ? textColorUnlock : textColorLock;
        lockMark.Active = !unlocked;
        unlockMark.Active = unlocked;
    }
}
