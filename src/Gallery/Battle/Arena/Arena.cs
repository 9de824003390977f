using System.Globalization;
using Nimbrel.LocalizationSystem;
using Vantoria.Content.Effects;
using Vantoria.Content.Ships;

namespace Vantoria.Gallery;

/// <summary>Spawns the selected boss, and repeats one of its attacks or runs the whole fight.</summary>
internal sealed class Arena : Component
{
    private const float RestBetweenAttacks = 1.5f, ReturnAfter = 3f;

    /// <summary>Assumed bullet level at the start of a boss fight, as a fraction of the ship's maximum bullet level.</summary>
    private const float CollectedBulletLevel = 0.6f;

    private List<EnemyCombat> attacks = [];
    private Label bossName = null!, attackName = null!, counts = null!, difficultName = null!;
    private ProgressBar hp = null!;
    private SceneObject ship = null!;
    private int chosenBoss, chosenAttack;
    private int hits;
    private float spawnTime, restUntil, deathTime;

    /// <summary>Damageable objects of the current boss. Two bosses that fight as a pair have one each.</summary>
    private List<ObjectDamageable> bodies = [];

    /// <summary>Template paths of all bosses and mini bosses.</summary>
    public static IReadOnlyList<string> Bosses { get; } =
        [.. Templates.Paths.Where(x => x.StartsWith("Enemy/boss_", StringComparison.Ordinal) || x.StartsWith("Enemy/mini_", StringComparison.Ordinal))
            .OrderBy(x => x[..10]).ThenBy(x => x.Length).ThenBy(x => x, StringComparer.Ordinal)];

    public SceneObject Boss { get; private set; } = null!;

    /// <summary>Attacks of the current boss that can be chosen separately. Empty for a mini boss, which has only one.</summary>
    public IReadOnlyList<EnemyCombat> Attacks => attacks;

    public SceneObject BuildPanel()
    {
        hp = new ProgressBar();
        (bossName, attackName) = (NameLabel(), NameLabel());
        var bar = Kit.Bar(hp, Tone.Violet, UiRect.At(Align.TopLeft, 12f, -112f, 550f, 40f));
        hp.Text = null;
        counts = Kit.Text("", 24f, UiRect.At(Align.TopLeft, 16f, -160f, 300f, 34f), Kit.Soft, Align.Left).Require<Label>();
        var difficult = Kit.Button($"", NextDifficult, Tone.Grey, UiRect.At(Align.TopRight, -10f, -106f, 130f, 58f));
        difficultName = difficult.GetInChildren<Label>()!;
        return new SceneObject("screen")
        {
            new Canvas(),
            bar, counts.Object, difficult,
            Chooser(bossName.Object, UiRect.At(Align.BottomLeft, 8f, 6f, 346f, 66f), delta => ChooseBoss(chosenBoss + delta)),
            Chooser(attackName.Object, UiRect.At(Align.BottomRight, -8f, 6f, 346f, 66f), delta => ChooseAttack(chosenAttack + delta)),
        };
    }

    public void ChooseBoss(int index)
    {
        chosenBoss = (index + Bosses.Count) % Bosses.Count;
        SpawnBoss();
    }

    /// <param name="index">1 for the first attack, 0 for the whole fight. One step beyond either end wraps around.</param>
    public void ChooseAttack(int index)
    {
        chosenAttack = (index + attacks.Count + 1) % (attacks.Count + 1);
        SpawnBoss();
    }

    public void DefeatBoss()
    {
        foreach (var body in bodies) body.TakeDamage(new DamageMessage { physicDamage = 1e9f });
    }

    protected override void OnStart()
    {
        ship = PlayerShip.Template.Create(new Vector2(0f, -4.4f)).Object;
        ship.Require<ObjectDamageable>().invulnerable = true;
        ship.Require<ObjectDamageable>().Events.OnTakeDamage.Add(_ => OnHit());
        // For screenshots, VANTORIA_ARENA can set the boss, attack, difficulty and remaining hit points, e.g. "boss_4 2 hard 0.25".
        if (Environment.GetEnvironmentVariable("VANTORIA_ARENA")?.Split(' ') is not { } options)
        {
            ChooseBoss(0);
            return;
        }
        if (options.Length > 2) GlobalVariable.Battle.difficult = Enum.Parse<DifficultType>(options[2], ignoreCase: true);
        ChooseBoss(Bosses.ToList().IndexOf($"Enemy/{options[0]}"));
        if (options.Length > 1) ChooseAttack(int.Parse(options[1], CultureInfo.InvariantCulture));
        if (options.Length <= 3) return;
        var remainingFraction = float.Parse(options[3], CultureInfo.InvariantCulture);
        foreach (var body in bodies) body.TakeDamage(new DamageMessage { physicDamage = body.CurrentHp * (1f - remainingFraction) });
    }

    protected override void OnUpdate()
    {
        var alive = bodies.Exists(x => x.CurrentHp > 0f);
        hp.Value = bodies.Sum(x => x.CurrentHp) / bodies.Sum(x => x.MaxHp);
        if (!Boss.IsAlive())
        {
            if (deathTime == 0f) deathTime = Time.Now;
            if (Time.Now - deathTime > ReturnAfter) SpawnBoss();
            return;
        }
        if (alive) counts.Text = string.Create(CultureInfo.InvariantCulture, $"{Time.Now - spawnTime:0} s · hit {hits} times");
        if (chosenAttack == 0 || !alive) return;
        var attack = attacks[chosenAttack - 1];
        if (BossAttacks.IsRunning(Boss, attack)) restUntil = Time.Now + RestBetweenAttacks;
        else if (Time.Now > restUntil) BossAttacks.Start(Boss, attack);
    }

    private void SpawnBoss()
    {
        if (Boss.IsAlive()) Boss.Destroy();
        foreach (var bullet in Scenes.FindAll<Bullet>()) bullet.DestroyBulletSilent();
        var id = Bosses[chosenBoss]["Enemy/".Length..];
        Boss = Templates.Require(Bosses[chosenBoss]).CreateObject(new Vector2(0f, 9f));
        attacks = BossAttacks.Of(Boss);
        if (chosenAttack > attacks.Count) chosenAttack = 0;
        bodies = Boss.GetAllInChildren<ObjectDamageable>();
        Boss.GetInChildren<EnemyMovement>()?.StartMove(useDelayStart: false);
        foreach (var enemy in Boss.GetAllInChildren<EnemyInfo>())
        {
            if (enemy.StatData is { } stats) enemy.SetStatData(stats);
            if (chosenAttack == 0) enemy.Object.Require<EnemyCombat>().StartCombat(useDelayStart: true);
        }
        (spawnTime, restUntil, deathTime, hits) = (Time.Now, Time.Now + 2f, 0f, 0);
        bossName.Text = new UiText(id, TextGroup.Name).ToString();
        attackName.Text = chosenAttack == 0 ? "The whole fight" : $"Attack {chosenAttack}";
        difficultName.Text = new UiText(DifficultTable.GetKeyUILocalization(GlobalVariable.Battle.difficult)).ToString();
        Equip(LevelOf(id));
    }

    /// <summary>Gives the ship the upgrades that a typical player has on reaching this level.</summary>
    private void Equip(int level)
    {
        var owned = TypicalPlayer.At(level).Ship;
        var stats = ship.Require<ObjectAttribute>().ListAttribute;
        stats.SetBaseValueRootForce(AttributeId.PowerLevel, owned.Power);
        stats.SetBaseValueRootForce(AttributeId.BulletLevel, owned.BulletLevel);
        stats.SetFillValue(AttributeId.BulletLevel, MathF.Ceiling(owned.BulletLevel * CollectedBulletLevel));
        stats.SetBaseValueRootForce(AttributeId.EvolutionLevel, owned.Evolution);
        ship.Require<ShipManager>().SwitchToShip(owned.Id, startCombat: true);
    }

    private void OnHit()
    {
        hits++;
        HitEffects.HostileRing.PlayAt(ship.Transform.Position, 1.4f);
    }

    private void NextDifficult()
    {
        GlobalVariable.Battle.difficult = (DifficultType)(((int)GlobalVariable.Battle.difficult + 1) % 3);
        SpawnBoss();
    }

    private static int LevelOf(string id)
    {
        var number = int.Parse(id[5..], CultureInfo.InvariantCulture);
        return id.StartsWith("boss", StringComparison.Ordinal) ? BossLevels.GetLevel(number) : 7;
    }

    private static Label NameLabel() => Kit.Text("", 27f, UiRect.Fill(62f, 0f, 62f, 0f)).Require<Label>();

    private static SceneObject Chooser(SceneObject name, UiRect rect, Action<int> step)
    {
        var next = Kit.RoundButton("icon/back", () => step(1), Tone.Blue, UiRect.At(Align.Right, -4f, 0f, 56f, 56f));
        next.Find("picture")!.Transform.LocalScale = new Vector2(-1f, 1f);
        return Kit.Panel("panel_inner", rect, name, Kit.RoundButton("icon/back", () => step(-1), Tone.Blue, UiRect.At(Align.Left, 4f, 0f, 56f, 56f)),
            next);
    }
}
