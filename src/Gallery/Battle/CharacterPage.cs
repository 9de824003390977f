using System.Collections;
using Vantoria.Content.Bosses;
using Vantoria.Content.Effects;

namespace Vantoria.Gallery;

/// <summary>Gallery page with the animation clips of all bosses that have jointed bodies.</summary>
public static class CharacterPage
{
    [Scene("Gallery/character"), Tile("boss/boss_1", GalleryPart.Battle)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var (cage, camera) = (new Cage(), new Camera());
        return
        [
            new SceneObject("page")
            {
                new GalleryPage
                {
                    About = "Each part rotates about its joint. Clips crossfade, and a hit shakes the body during any clip.",
                    Steps =
                    [
                        new("attack, then return to idle", () => Strike(cage)),
                        new("change the skin", () => ChangeSkin(cage)),
                        new("die and respawn", () => DieAndReturn(cage)),
                        new("every boss attacks and dies", () => WatchAll(cage)),
                    ],
                },
            },
            new SceneObject("camera") { camera, new CameraController { Camera = camera, defaultShakeSetting = new(0.2f) } },
            Sky.Build("space_crimson"),
            new SceneObject("cage") { cage },
            new SceneObject("screen") { new Canvas(), Controls(cage) },
        ];
    });

    private static SceneObject Controls(Cage cage)
    {
        var size = new Vector2(206f, 88f);
        SceneObject Clip(string name, string clip, Tone tone) => Kit.Button($"{name}", () => cage.Show(clip), tone, UiRect.Center(size.X, size.Y));
        var playing = Kit.Text("", 30f, UiRect.Along(Align.Top, 40f, inset: 20f));
        playing.Add(new EveryFrame(() =>
            playing.Require<Label>().Text = $"{cage.Boss.Name.Replace('_', ' ')} <color=#ffd257>{cage.Boss.PlayingClip}</color>"));
        var skin = Kit.Group("skin", UiRect.Center(),
            new HorizontalLayout { Align = Align.Center, Spacing = 16f, Padding = new Padding(14f, 0f, 0f, 0f) },
            Kit.Note($"Skin"), Kit.Switch(false, cage.WearSkin));
        cage.SkinChoice = skin;
        return Kit.Panel("panel", UiRect.Along(Align.Bottom, 428f, inset: 16f, margin: 16f),
            playing,
            Kit.Group("buttons", UiRect.Fill(24f, 96f, 24f, 72f),
                new GridLayout { Columns = 3, CellSize = size, Spacing = new(10f, 8f), Align = Align.Center },
                Clip("Idle", BossClips.Idle, Tone.Blue), Clip("Angry", BossClips.Angry, Tone.Violet), Clip("Attack", BossClips.Attack, Tone.Amber),
                Clip("Hurt", BossClips.Hurt, Tone.Red), Clip("Die", BossClips.Die, Tone.Grey),
                Kit.Button($"Next boss", cage.Next, Tone.Green, UiRect.Center(size.X, size.Y))),
            Kit.Group("more", UiRect.Along(Align.Bottom, 64f, inset: 30f, margin: 24f), new HorizontalLayout { Align = Align.Center, Spacing = 16f },
                Kit.Note($"Slow"), Kit.Slider(0.5f, v => cage.Pace = v * 2f, UiRect.Center(270f, 64f)), Kit.Note($"Fast"),
                skin));
    }

    private static IEnumerator Strike(Cage cage)
    {
        var fired = 0;
        void Count(string eventName) => fired += eventName == BossClips.FireEvent ? 1 : 0;
        cage.Boss.EventFired += Count;
        cage.Show(BossClips.Attack);
        yield return new WaitUntil(() => cage.Boss.PlayingClip != BossClips.Attack);
        cage.Boss.EventFired -= Count;
        Expect.Equal(1, fired, "the number of shots in one attack");
        Expect.Equal(BossClips.Idle, cage.Boss.PlayingClip, "the clip after an attack");
    }

    private static IEnumerator ChangeSkin(Cage cage)
    {
        cage.Choose(0);
        var shell = cage.Boss.Object.Find("body/shell")!.Require<SpriteRenderer>();
        var originalSprite = shell.Sprite;
        cage.WearSkin(true);
        Expect.That(shell.Sprite != originalSprite, "the shell to have another sprite");
        yield return new WaitSeconds(1f);
        cage.WearSkin(false);
        Expect.Equal(originalSprite, shell.Sprite, "the shell's sprite without the skin");
    }

    private static IEnumerator DieAndReturn(Cage cage)
    {
        SpriteRenderer Shell() => cage.Boss.Object.Find("body/shell")!.Require<SpriteRenderer>();
        cage.Show(BossClips.Die);
        yield return new WaitUntil(() => cage.Boss.IsFinished);
        Expect.Equal(0f, Shell().Alpha, "the alpha of a dead boss");
        yield return new WaitUntil(() => cage.Boss.PlayingClip == BossClips.Idle);
        yield return null;
        Expect.Equal(1f, Shell().Alpha, "the alpha of a respawned boss");
    }

    private static IEnumerator WatchAll(Cage cage)
    {
        Time.Scale = 4f;
        for (var i = 0; i < Cage.Bosses.Length; i++)
        {
            cage.Choose(i);
            var (boss, events) = (cage.Boss, new List<string>());
            boss.EventFired += events.Add;
            boss.Speed = 2f;
            foreach (var clip in new[] { BossClips.Angry, BossClips.Hurt, BossClips.Attack })
            {
                cage.Show(clip);
                yield return new WaitSeconds(0.4f);
            }
            yield return new WaitUntil(() => boss.PlayingClip == BossClips.Idle);
            cage.Show(BossClips.Die);
            yield return new WaitUntil(() => boss.IsFinished);
            var left = boss.Object.GetAllInChildren<SpriteRenderer>().Where(part => part.Alpha > 0.01f).Select(part => part.Name);
            Expect.Equal("", string.Join(", ", left), $"the visible parts of {boss.Name} after its death");
            Expect.That(events.Contains(BossClips.FireEvent) && events.Contains(BossClips.GoneEvent),
                $"{boss.Name} to raise the events {BossClips.FireEvent} and {BossClips.GoneEvent}");
        }
        cage.Choose(0);
        Time.Scale = 1f;
    }

    /// <summary>Shows one boss at a time, and plays the effects that its animations trigger.</summary>
    private sealed class Cage : Component
    {
        public static readonly Template<Skeleton>[] Bosses =
            [.. Templates.Paths.Where(x => x.StartsWith("Boss/Look/", StringComparison.Ordinal)).OrderBy(x => x.Length)
                .ThenBy(x => x, StringComparer.Ordinal).Select(x => (Template<Skeleton>)Templates.Require(x))];

        private readonly ParticleEmitter shots = Shots();
        private int bossIndex;
        private bool wearsSkin;

        /// <summary>Selector for the boss's skin. Hidden for bosses without another skin.</summary>
        public SceneObject? SkinChoice { get; set; }

        public Skeleton Boss { get; private set; } = null!;

        public float Pace { get; set => Boss.Speed = field = value; } = 1f;

        public void Next() => Choose((bossIndex + 1) % Bosses.Length);

        public void Choose(int boss)
        {
            if (Boss.IsAlive()) Boss.Object.Destroy();
            bossIndex = boss;
            Boss = Bosses[boss].Create(new Vector2(0f, 1.8f));
            Boss.Speed = Pace;
            Boss.EventFired += OnBossEvent;
            WearSkin(wearsSkin);
            SkinChoice?.Active = Boss.Skins.Count > 0;
            Boss.Transform.LocalScale = new Vector2(0.6f);
            Boss.Transform.DoScale(1f, 0.35f).SetEase(Ease.OutBack);
        }

        public void Show(string clip)
        {
            if (clip == BossClips.Hurt) Boss.Play(clip, track: BossClips.HurtTrack);
            else Boss.Play(clip, mix: Boss.PlayingClip == BossClips.Die ? 0f : 0.2f);
        }

        public void WearSkin(bool dress)
        {
            wearsSkin = dress;
            Boss.SetSkin(dress && Boss.Skins.Count > 0 ? Boss.Skins[0].Name : null);
        }

        protected override void OnWake()
        {
            Object.Add(new SceneObject("shots") { shots });
            Choose(0);
        }

        protected override void OnUpdate()
        {
            if (Boss.PlayingClip == BossClips.Attack && Boss.IsFinished) Show(BossClips.Idle);
        }

        private IEnumerator RespawnBoss(Skeleton dead)
        {
            yield return new WaitSeconds(0.5f);
            if (dead == Boss && Boss.PlayingClip == BossClips.Die) Choose(bossIndex);
        }

        private void OnBossEvent(string eventName)
        {
            switch (eventName)
            {
                case BossClips.FireEvent:
                    shots.Transform.Position = Boss.Transform.Position + new Vector2(0f, -0.9f);
                    shots.Play();
                    CameraController.Instance?.Shake(new ShakeSetting(0.08f), 0.25f);
                    Sounds.Play("Battle", "Enemy Shot Big");
                    break;
                case BossClips.BurstEvent:
                    Explosions.Medium.SetOff(Boss.Transform.Position
                        + new Vector2(MathF.Sin(Time.Now * 9f) * 1.3f, MathF.Cos(Time.Now * 14f) * 0.7f));
                    break;
                case BossClips.GoneEvent:
                    StartRoutine(RespawnBoss(Boss));
                    break;
            }
        }
    }

    private static ParticleEmitter Shots() => new()
    {
        Sprites = [Art.Sprite("bullet/enemy_orb")], PlayOnEnable = false, Order = 5,
        Bursts = [new Burst(0f, 14), new Burst(0.12f, 14), new Burst(0.24f, 14)], Duration = 0.3f, Life = 2f, Speed = (3.5f, 5f), Direction = 180f,
        Spread = 110f, Size = 0.42f,
    };
}
