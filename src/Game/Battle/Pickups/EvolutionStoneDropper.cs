namespace Vantoria.Battle;

/// <summary>Makes killed enemies drop evolution stones, mostly for the current ship.</summary>
public sealed class EvolutionStoneCampaignModeDropper : Component
{
    private const string StrongestShip = "ship_10";
    private const float OwnStonePercent = 90f, StrongestOwnStonePercent = 50f;

    private CampaignDropRateEvolutionStoneRow? dropRateRow;

    public required Template<EvolutionStoneItem> itemTemplate;

    public void Drop(string itemId, int amount, Vector2 position)
    {
        for (var i = 0; i < amount; i++)
        {
            var stone = itemTemplate.Create(position);
            stone.SetId(itemId);
            stone.BounceUp();
        }
    }

    protected override void OnWake() => GlobalStream.Battle.onEnemyDead.SubscribeUntilDestroy(data => OnDead(data.enemy), this);

    protected override void OnStart()
    {
        var level = GlobalVariable.campaignLevelSelected;
        dropRateRow = CampaignDropRateEvolutionStoneTable.Rows.Find(row => row.FromLevel <= level && level <= row.ToLevel);
    }

    private void OnDead(SceneObject dead)
    {
        if (dropRateRow is not { } rates)
        {
            Log.Error("Drop Rate Row null", this);
            return;
        }
        if (dead.Get<EnemyInfo>() is not { } enemy) return;
        var type = EnemyTable.GetEnemyType(enemy.Id);
        float rate;
        switch (type)
        {
            case EnemyType.Monster or EnemyType.Rock: rate = rates.Other; break;
            case EnemyType.MiniBoss: rate = rates.MiniBoss; break;
            case EnemyType.Boss: rate = rates.Boss; break;
            default: Log.Error("Not code for enemyType: " + type, this); return;
        }
        if (rate < Rng.Range(0f, 100f)) return;
        if (ChooseStone() is { } stone) Drop(stone, 1, dead.Transform.Position);
    }

    private string? ChooseStone()
    {
        if (PlayerShipSingleton.GetShipObject(0)?.Get<ShipManager>() is not { } ship)
        {
            Log.Error("Ship null", this);
            return null;
        }
        if (ship.GetCurrentShipIdActive() is not { Length: > 0 } id)
        {
            Log.Error("ShipId empty", this);
            return null;
        }
        var own = ShipTable.GetEvolutionStoneId(id);
        if (Rng.Range(0f, 100f) < (id == StrongestShip ? StrongestOwnStonePercent : OwnStonePercent)) return own;
        var strongest = ShipTable.GetEvolutionStoneId(StrongestShip);
        var others = ShipTable.Rows.FindAll(row => row.EvolutionStoneId != own && row.EvolutionStoneId != strongest);
        return others.Count > 0 ? others[Rng.Range(0, others.Count)].EvolutionStoneId : null;
    }
}
