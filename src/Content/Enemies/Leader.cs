using Vantoria.Content.Effects;

namespace Vantoria.Content.Enemies;

/// <summary>Makes the enemy that leads a formation and carries the pickup larger, and gives it a golden rim and a crown.</summary>
internal sealed class Leader : Component
{
    /// <summary>Size of a leader, as a multiple of its normal size. The collider grows less, so that battles stay as hard as they are.</summary>
    private const float Growth = 1.25f, ColliderGrowth = 1.1f;

    /// <summary>Value of <see cref="EnemyStatData.point"/> that marks a leader.</summary>
    private const int LeaderPoint = 1;

    /// <summary>Distance of the crown below the sprite's upper edge, so that it touches the head.</summary>
    private const float CrownDepth = 0.06f;

    /// <summary>Distance from the crown to the health bar above it.</summary>
    private const float BarAbove = 0.3f;

    private SpriteRenderer? crown;
    private SpriteRenderer? picture;

    public required EnemyBody body;

    /// <summary>Height of the sprite's upper edge above the enemy's centre. It changes when the enemy crouches.</summary>
    private float Top => picture!.Sprite!.Size.Y * picture.Transform.LocalScale.Y * 0.5f;

    public static bool IsLeader(SceneObject enemy) => enemy.Get<EnemyInfo>()?.StatData?.point == LeaderPoint;

    protected override void OnStart()
    {
        Enabled = IsLeader(Object);
        if (!Enabled) return;
        picture = body.Picture.Require<SpriteRenderer>();
        picture.Transform.LocalScale *= Growth;
        body.Collider.Radius *= ColliderGrowth;
        (body.Bar.Enabled, body.Bar.quietSeconds) = (true, 0f);
        body.Bar.Transform.LocalPosition = new Vector2(0f, Top + BarAbove);
        crown = new SpriteRenderer { Sprite = Art.Sprite("enemy/crest"), Order = DrawingOrder.ForCrowns };
        var crest = new SceneObject("crest") { crown }.Placed(0f, Top - CrownDepth);
        crest.Transform.LocalScale = Vector2.Zero;
        Object.With(crest, new SceneObject("rim") { new GoldenRim { picture = picture, Order = DrawingOrder.ForRims } });
        crest.Transform.DoScale(1f, 0.4f).SetEase(Ease.OutBack);
    }

    protected override void OnUpdate()
    {
        crown!.Alpha = picture!.Alpha;
        crown.Transform.LocalPosition = new Vector2(0f, Top - CrownDepth);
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
