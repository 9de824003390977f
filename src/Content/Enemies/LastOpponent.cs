using Vantoria.Content.Bosses;
using Vantoria.Content.Effects;
using Vantoria.Content.UI;

namespace Vantoria.Content.Enemies;

/// <summary>Gives the leader that ends a level a wide health bar with its name, visible wounds and a long death.</summary>
internal sealed class LastOpponent : Component
{
    /// <summary>Size of the last opponent's picture, as a multiple of its normal size. The collider does not grow.</summary>
    public const float Growth = 1.6f;

    private const float BarWidth = 1.5f;

    /// <summary>Distance from the enemy's upper edge to the health bar, which leaves space for the crown and the name.</summary>
    private const float BarAbove = 0.84f;

    /// <summary>Position of the name relative to the health bar.</summary>
    private const float NameBelowBar = -0.27f;

    /// <summary>Highest position of the health bar, below the buttons at the top of the screen.</summary>
    private const float MaxBarHeight = 5.3f;

    /// <summary>Maximum distance by which the bar may cover the enemy's upper edge.</summary>
    private const float MaxCover = 0.3f;

    private const float ExplosionSeconds = 1.8f;

    private BossWounds wounds = null!;
    private int phase;
    private SceneObject bar = null!;
    private bool isBarShown;

    public required EnemyBody body;

    /// <summary>Returns the height of the picture's upper edge above the enemy's centre.</summary>
    public required Func<float> getTop;

    protected override void OnStart()
    {
        var name = EnemyTable.GetKeyName(body.Stats.id) ?? body.Stats.id;
        bar = MiniBossBar.Build(BarWidth, () => body.Damageable.CurrentHpNormalized).With(MiniBossBar.BuildName(name, NameBelowBar));
        bar.Transform.LocalScale = Vector2.Zero;
        Object.With(bar).Add(new OpponentWarning(name));
        var picture = body.Picture.Require<SpriteRenderer>();
        wounds = new BossWounds { flash = body.Picture.Require<HitFlash>(), extent = picture.Sprite!.Size / 2f };
        body.Picture.Add(wounds);
        if (Object.Get<EnemyDeadNormal>() is { } dead) dead.onDead.Add(info =>
        {
            if (!info.IsKill) return;
            BossEffects.ShortChain.PlayAt(Transform.Position, ExplosionSeconds);
            wounds.ThrowPastCamera(picture, []);
        });
    }

    protected override void OnUpdate()
    {
        if (phase < BossBehaviour.PhasesBelowHp.Length && body.Damageable.CurrentHpNormalized <= BossBehaviour.PhasesBelowHp[phase])
        {
            phase++;
            wounds.Show(phase);
            Explosions.Small.SetOff(Transform.Position);
        }
        PlaceBar();
    }

    private void PlaceBar()
    {
        var (above, highest) = (getTop() + BarAbove, MaxBarHeight - Transform.Position.Y);
        // The bar stays upright and above the enemy, even if the enemy turns as it dives.
        bar.Transform.Position = Transform.Position + new Vector2(0f, MathF.Min(above, highest));
        bar.Transform.Rotation = 0f;
        // While the enemy flies in from above, the bar would cover its face.
        bar.Active = above <= highest + MaxCover;
        // Enemies that pop up are larger at first.
        if (isBarShown || !bar.Active || Transform.LocalScale.X > 1.01f) return;
        isBarShown = true;
        bar.Transform.DoScale(1f, 0.4f).SetEase(Ease.OutBack);
    }
}
