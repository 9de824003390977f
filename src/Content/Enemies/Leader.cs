using Vantoria.Content.Effects;

namespace Vantoria.Content.Enemies;

/// <summary>Makes the enemy that leads a formation and carries the pickup larger, and gives it a golden rim and a crown.</summary>
internal sealed class Leader : Component
{
    /// <summary>Size of a leader's picture, as a multiple of its normal size. The collider does not grow.</summary>
    private const float Growth = 1.25f;

    /// <summary>Largest width of the crown, as a fraction of the enemy's width.</summary>
    private const float MaxCrownWidth = 0.55f;

    /// <summary>Distance of the crown's centre below the sprite's upper edge, so that the crown touches the head.</summary>
    private const float CrownDepth = 0.06f;

    /// <summary>Distance from the centre of the unscaled crown to its base.</summary>
    private const float CrownBase = 0.2f;

    /// <summary>Distance from the crown to the health bar above it.</summary>
    private const float BarAbove = 0.3f;

    /// <summary>Crowns of enemies with a hat: centre relative to that of the unscaled sprite, rotation in degrees, and scale.</summary>
    private static readonly Dictionary<string, (Vector2 Center, float Tilt, float Scale)> CrownsOnHats = new()
    {
        ["magician"] = (new(0.32f, 0.43f), -16f, 0.76f), ["herald"] = (new(-0.13f, 0.6f), 14f, 0.68f), ["page"] = (new(-0.12f, 0.47f), 14f, 0.72f),
    };

    /// <summary>Arguments of <see cref="Time.HitStop"/> if the leader dies as the last enemy of its wave.</summary>
    private const float LastDeathSpeed = 0.15f, LastDeathSeconds = 0.5f;

    private SpriteRenderer? crown;
    private SpriteRenderer? picture;
    private float crownScale;

    public required EnemyBody body;

    /// <summary>Id of the ordinary enemy. The id of a last opponent is different.</summary>
    public required string species;

    /// <summary>True for the leader that ends a level.</summary>
    public bool isLastOpponent;

    /// <summary>Height of the sprite's upper edge above the enemy's centre. It changes when the enemy crouches.</summary>
    private float Top => picture!.Sprite!.Size.Y * picture.Transform.LocalScale.Y * 0.5f;

    /// <summary>Additional height of the crown on a rock. Only its base touches the rock, because the crown would hide a small one.</summary>
    private float CrownLift => species.StartsWith("rock", StringComparison.Ordinal) ? CrownBase * crownScale : 0f;

    public static bool IsLeader(SceneObject enemy) => enemy.Get<EnemyInfo>()?.StatData?.IsLeader == true;

    protected override void OnStart()
    {
        Enabled = IsLeader(Object);
        if (!Enabled) return;
        picture = body.Picture.Require<SpriteRenderer>();
        picture.Transform.LocalScale *= isLastOpponent ? LastOpponent.Growth : Growth;
        (body.Bar.Enabled, body.Bar.quietSeconds) = (!isLastOpponent, 0f);
        if (Object.Get<EnemyDeadNormal>() is { } dead)
        {
            dead.death = EnemyExplosions.ForLeader(body.Size.X * (isLastOpponent ? LastOpponent.Growth : 1f));
            dead.onDead.Add(_ => CelebrateLast());
        }
        crown = new SpriteRenderer { Sprite = Art.Sprite("enemy/crest"), Order = DrawingOrder.ForCrowns };
        var crest = new SceneObject("crest") { crown };
        crownScale = CrownsOnHats.TryGetValue(species, out var hat) ? hat.Scale
            : MathF.Min(1f, MaxCrownWidth * picture.Sprite!.Size.X * picture.Transform.LocalScale.X / crown.Sprite!.Size.X);
        body.Bar.Transform.LocalPosition = new Vector2(0f, Top + CrownLift + BarAbove);
        PlaceCrown();
        crest.Transform.LocalScale = Vector2.Zero;
        Object.With(crest, new SceneObject("rim") { new GoldenRim { picture = picture, Order = DrawingOrder.ForRims } });
        crest.Transform.DoScale(crownScale, 0.4f).SetEase(Ease.OutBack);
        if (isLastOpponent) Object.Add(new LastOpponent { body = body, getTop = () => Top + CrownLift });
    }

    protected override void OnUpdate()
    {
        crown!.Alpha = picture!.Alpha;
        PlaceCrown();
    }

    /// <summary>Starts slow motion if no other enemy is left.</summary>
    private void CelebrateLast()
    {
        // The dying leader still counts. After the last opponent, no more enemies come.
        if ((isLastOpponent || WaveSpawner.ListWaveStartedSpawn.TrueForAll(x => x.HasReleasedAll)) && Scenes.FindAll<EnemyInfo>() is [_])
            Time.HitStop(LastDeathSpeed, LastDeathSeconds);
    }

    private void PlaceCrown()
    {
        var place = crown!.Transform;
        if (CrownsOnHats.TryGetValue(species, out var hat))
        {
            var side = picture!.FlipX ? -1f : 1f;
            (place.LocalPosition, place.LocalRotation) = (hat.Center * new Vector2(side, 1f) * picture.Transform.LocalScale, side * hat.Tilt);
            return;
        }
        place.LocalPosition = new Vector2(0f, Top + CrownLift - CrownDepth);
    }
}

/// <summary>Draws a pulsing golden outline around a sprite.</summary>
internal sealed class GoldenRim : SpriteRim
{
    private static readonly Color Dark = Color.Hex("#ff9c10"), Bright = Color.Hex("#ffdc50");

    public GoldenRim() : base(4.5f)
    {
    }

    protected override void OnUpdate() => color = Color.Lerp(Dark, Bright, 0.5f + 0.5f * MathF.Sin(Time.Now * 5f));
}
