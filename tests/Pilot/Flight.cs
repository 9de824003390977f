using Boss;
using Nimbrel.LocalizationSystem;
using Vantoria.Economy;
using Vantoria.Gallery;

namespace Vantoria.Pilot;

public enum Mode { Campaign, Boss, Endless, Arena }

/// <summary>One battle to be flown.</summary>
/// <param name="Day">The pilot has what a typical player owns at the end of that day; 0: when he first comes to this battle.</param>
public sealed record Order(Mode Mode, int Level, DifficultType Difficult, int Seed, float Skill, int Day = 0);

/// <summary>How it went.</summary>
/// <param name="Deaths">In each wave.</param>
/// <param name="Killers">Whoever took a life: an enemy that the ship touched, or a shot.</param>
/// <param name="Lives">That the ship had; the battle is won when there were fewer deaths.</param>
/// <param name="Guns">The bullet level when the last wave began.</param>
/// <param name="Seconds">That each wave took.</param>
/// <param name="Fault">Why it did not end, or what the game complained of.</param>
public sealed record Outcome(int[] Deaths, string[] Killers, int Lives, float Guns, float[] Seconds, int Coins, double SlowestFrame, string? Fault);

/// <summary>
/// A battle without a window. The ship flies on after each death, so that every battle is seen to its end and each wave tells how dangerous it is.
/// </summary>
public static class Flight
{
    /// <summary>Nobody was hit for so long: the battle stands still.</summary>
    private const float Patience = 30f;

    private const float LongestBattle = 900f;
    private const int SpareLives = 1000, FramesPerLook = 3;

    public static Outcome Fly(Order order)
    {
        using var host = new Host(order.Seed) { FramesPerSecond = FramesPerLook / Eyes.Interval };
        Start.Install();
        LocalizationManager.SetLanguage("en");
        Scenes.Load("empty", new SceneTemplate(() => []));
        host.Frame();
        Enter(order);
        host.Frame();
        return new Cockpit(host, order).Fly();
    }

    /// <summary>The level of the campaign at which a typical player comes to this battle.</summary>
    public static int CampaignLevel(Order order) => order.Mode switch
    {
        Mode.Arena => order.Level * 4,
        Mode.Endless => Math.Min(order.Level * 6 + 1, 120),
        _ => order.Level,
    };

    private static void Enter(Order order)
    {
        var owned = order switch
        {
            { Day: > 0 } => TypicalPlayer.OnDay(order.Day),
            { Mode: Mode.Boss } => TypicalPlayer.AtBoss(order.Level, order.Difficult),
            _ => TypicalPlayer.At(CampaignLevel(order), order.Mode == Mode.Campaign ? order.Difficult : DifficultType.Easy),
        };
        CampaignTrial.Grant(owned);
        GlobalVariable.Battle.Clear();
        GlobalVariable.Battle.SetListItemEquipped([order.Mode == Mode.Boss ? GlobalVariable.StarterShip : owned.Ship.Id]);
        GlobalVariable.Battle.difficult = order.Difficult;
        GlobalVariable.campaignLevelSelected = GlobalVariable.bossLevelSelected = GlobalVariable.endlessStageSelected = order.Level;
        switch (order.Mode)
        {
            case Mode.Campaign: Scenes.Load(Campaign.SceneName); break;
            case Mode.Boss: Scenes.Load("BossMode"); break;
            case Mode.Endless: Scenes.Load("EndlessMode"); break;
            default: Scenes.Load("duel", Duel.Scene(order.Level)); break;
        }
    }

    private sealed class Cockpit
    {
        private readonly Host host;
        private readonly BattleModeManager battle = Scenes.Find<BattleModeManager>()!;
        private readonly Eyes eyes;
        private readonly Hand hand;
        private readonly int[] deaths;
        private readonly List<string> killers = [];
        private float lastHit;
        private readonly Skill skill;
        private readonly float[] begins;
        private int frame;
        private float nextThought;
        private float guns;

        public Cockpit(Host host, Order order)
        {
            this.host = host;
            skill = new Skill(order.Skill);
            (eyes, hand) = (new Eyes(skill, new Random(order.Seed)), new Hand(skill));
            (deaths, begins) = (new int[battle.GetTotalWave()], new float[battle.GetTotalWave() + 1]);
            var ear = host.Add(new SceneObject("ear"));
            GlobalStream.Battle.onShipLostLife.SubscribeUntilDestroy(_ => deaths[battle.GetCurrentWaveIndex()]++, ear);
            GlobalStream.Battle.onEnemyDead.SubscribeUntilDestroy(_ => lastHit = Time.Now, ear);
            GlobalStream.Battle.onWaveStart.SubscribeUntilDestroy(_ => BeginWave(), ear);
            DamageStream.onAfterTakeDamage.SubscribeUntilDestroy(Hear, ear);
        }

        public Outcome Fly()
        {
            host.RunUntil(() => WaveSpawner.ListWaveStartedSpawn.Count > 0);
            var stats = PlayerShipSingleton.GetShipObject(0)!.Need<ObjectAttribute>().ListAttribute;
            var lives = (int)stats.GetValue(AttributeId.Life);
            stats.PlusBaseValueRoot(AttributeId.Life, SpareLives);
            var (start, slowest, fault) = (Time.Now, 0.0, (string?)null);
            while (battle.battleState != BattleState.Win && fault is null)
            {
                var begin = System.Diagnostics.Stopwatch.GetTimestamp();
                host.Frame();
                slowest = Math.Max(slowest, System.Diagnostics.Stopwatch.GetElapsedTime(begin).TotalMilliseconds);
                Steer();
                if (Time.Now - lastHit > Patience) fault = $"wave {battle.GetCurrentWaveIndex() + 1} stands still: {Left()}";
                else if (Time.Now - start > LongestBattle) fault = $"wave {battle.GetCurrentWaveIndex() + 1} takes too long: {Left()}";
            }
            var last = battle.GetCurrentWaveIndex();
            begins[last + 1] = Time.Now;
            var seconds = Enumerable.Range(0, deaths.Length).Select(wave => wave <= last ? begins[wave + 1] - begins[wave] : 0f).ToArray();
            // The coins come when the ship has flown out.
            if (fault is null) host.RunUntil(() => battle.battleStatus.levelProgress >= 1f, 10);
            host.Frame();
            return new Outcome(deaths, [.. killers], lives, guns, seconds, battle.battleStatus.totalCoin, slowest,
                fault ?? host.Errors.FirstOrDefault());
        }

        private void BeginWave()
        {
            begins[battle.GetCurrentWaveIndex()] = lastHit = Time.Now;
            guns = PlayerShipSingleton.GetShipObject(0)!.Need<ObjectAttribute>().ListAttribute.GetFillValue(AttributeId.BulletLevel);
        }

        private void Hear(AfterTakeDamageData data)
        {
            lastHit = Time.Now;
            if (data.result.resultType == DamageResultType.Dead && data.result.objectTakeDamage?.Tag == TagLibrary.Player)
                killers.Add($"{data.message.owner?.Name}{(MeansOf(data.message) is { } means ? "'s " + means : "")}");
        }

        /// <summary>A boss has many ways; his latest attack tells more than the ball.</summary>
        private static string? MeansOf(DamageMessage message) =>
            Scenes.FindAll<BossCombat>().MaxBy(x => x.lastEngineStartTime)?.GetType().Name
            ?? (message.sender == message.owner ? null : message.sender?.Name);

        private void Steer()
        {
            if (PlayerShipSingleton.GetShipObject(0) is not { ActiveInHierarchy: true } ship) return;
            if (ship.Need<PlayerShipInput>() is not { Enabled: true } input) return;
            if (frame++ % FramesPerLook == 0)
            {
                eyes.Look(ship.Transform.Position, reach: 4f);
                if (Time.Now >= nextThought)
                {
                    nextThought = Time.Now + skill.Pause;
                    hand.Decide(ship.Transform.Position, eyes);
                }
            }
            input.shipMovement.MoveToPos(ScreenInWorld.Instance.ClampPosInScreen(hand.Move(ship.Transform.Position, Time.Delta), input.shipSize));
        }

        private static string Left() => string.Join(", ",
            Scenes.FindAll<EnemyInfo>().Select(x => $"{x.Name} at {x.Transform.Position.X:0.0},{x.Transform.Position.Y:0.0}")
                .DefaultIfEmpty("nobody is left"));
    }
}
