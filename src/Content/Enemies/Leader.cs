namespace Vantoria.Content.Enemies;

/// <summary>Makes the enemy that leads a formation and carries the pickup larger, and gives it a golden rim and a crown.</summary>
internal sealed class Leader : Component
{
    /// <summary>Size of a leader, as a multiple of its normal size. The collider grows less, so that battles stay as hard as they are.</summary>
    private const float Growth = 1.25f, ColliderGrowth = 1.1f;

    /// <summary>Value of <see cref="EnemyStatData.point"/> that marks a leader.</summary>
    private const int LeaderPoint = 1;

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
        crown = new SpriteRenderer { Sprite = Art.Sprite("enemy/crest"), Order = DrawingOrder.Crown };
        var crest = new SceneObject("crest") { crown }.Placed(0f, Top);
        crest.Transform.LocalScale = Vector2.Zero;
        Object.With(crest, new SceneObject("rim") { new GoldenRim { picture = picture, Order = DrawingOrder.Leader - 1 } });
        crest.Transform.DoScale(1f, 0.4f).SetEase(Ease.OutBack);
    }

    protected override void OnUpdate()
    {
        crown!.Alpha = picture!.Alpha;
        crown.Transform.LocalPosition = new Vector2(0f, Top);
    }
}

/// <summary>Draws a golden outline around a sprite.</summary>
internal sealed class GoldenRim : Renderer
{
    /// <summary>Width of the outline in units.</summary>
    private const float Width = 0.05f;

    private const int Copies = 8;

    private static readonly Material Silhouette = new() { Shader = "silhouette" };
    private static readonly Color Dark = Color.Hex("#ff9c10"), Bright = Color.Hex("#ffdc50");

    public required SpriteRenderer picture;

    public GoldenRim() => Material = Silhouette;

    protected override void Draw(DrawList list)
    {
        if (picture.Sprite is not { } sprite) return;
        var size = picture.Size ?? sprite.Size;
        var min = -sprite.Pivot * size;
        var flip = new Vector2(picture.FlipX ? -1f : 1f, 1f);
        var area = new Rect(min * flip, (min + size) * flip);
        var color = Color.Lerp(Dark, Bright, 0.5f + 0.5f * MathF.Sin(Time.Now * 5f)).WithAlpha(picture.Alpha);
        for (var i = 0; i < Copies; i++)
        {
            var (y, x) = MathF.SinCos(MathF.Tau * i / Copies);
            list.Sprite(sprite, Material, picture.Transform.World * Matrix3x2.CreateTranslation(x * Width, y * Width), area, color);
        }
    }
}
