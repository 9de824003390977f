using Nimbrel.Effect.Bloom;
using Vantoria.Content.Ships;

namespace Game.Tests.Battle.Ships;

public class ShipLookTests
{
    [Fact]
    public void ReInstallCurrentSkin_restores_the_last_skin_that_was_installed_successfully()
    {
        using var range = new FiringRange();
        var ship = PlayerShip.Template.CreateObject();
        ship.Require<ShipManager>().SwitchToShip("ship_3", startCombat: false);
        range.Host.Frame();
        var skins = ship.Require<ShipManager>().GetShip("ship_3")!.Require<SkinManager>();
        string ActiveSkins() => string.Join(", ", skins.listSkin.Where(x => x.skin.Object.Active).Select(x => x.id));
        Assert.Equal("default", ActiveSkins());
        Assert.True(skins.InstallSkin("GOLD"));
        Assert.Equal("gold", ActiveSkins());

        Assert.False(skins.InstallSkin("paper"));
        Assert.Equal("gold", ActiveSkins());
        var taken = skins.listSkin.First(x => x.id == "jade").skin;
        taken.Install(ship);
        Assert.False(skins.InstallSkin(taken));
        taken.Uninstall();
        Assert.Equal("", ActiveSkins());
        skins.ReInstallCurrentSkin();
        Assert.Equal("gold", ActiveSkins());
    }

    [Fact]
    public void The_idle_animation_of_a_ship_depends_on_its_evolution_level()
    {
        using var range = new FiringRange();
        var ship = PlayerShip.Template.CreateObject();
        ship.Require<ShipManager>().SwitchToShip("ship_6", startCombat: false);
        range.Host.Frame();
        foreach (var (evolution, stance) in new[] { (1f, "idle_1"), (4f, "idle_4"), (9f, "idle_6") })
        {
            ship.Require<ObjectAttribute>().ListAttribute.SetBaseValueRootForce(AttributeId.EvolutionLevel, evolution);
            range.Host.Run(0.5);
            Assert.Equal(stance, ship.GetInChildren<Skeleton>()!.PlayingClip);
        }
    }

    [Fact]
    public void Engine_flames_stay_attached_to_the_ship_while_it_moves_up()
    {
        using var range = new FiringRange();
        var ship = PlayerShip.Template.CreateObject();
        ship.Require<ShipManager>().SwitchToShip("ship_6", startCombat: false);
        range.Host.Frame();
        var look = ship.GetInChildren<Skeleton>()!.Object;
        var (body, flame) = (look.Find("body")!.Transform, look.Find("engines/flame right")!.Transform);
        var (distance, length) = (body.Position.Y - flame.Position.Y, flame.Parent!.LocalScale.Y);
        for (var i = 0; i < 10; i++)
        {
            ship.Transform.Position += new Vector2(0f, 0.1f);
            range.Host.Frame();
        }
        Assert.True(flame.Parent.LocalScale.Y > length);
        Assert.Equal(distance, body.Position.Y - flame.Position.Y, 0.001f);
    }

    [Fact]
    public void Ships_in_the_previewer_neither_fire_nor_react_to_input()
    {
        using var range = new FiringRange();
        ShipPreviewer.PreLoad();
        var preview = ShipPreviewer.Instance!;
        ShipPreviewer.PreLoad();
        Assert.Same(preview, ShipPreviewer.Instance);
        var position = preview.ship.Transform.Position;
        foreach (var row in ShipTable.Rows)
        {
            preview.SwitchShip(row.Id);
            range.Host.Run(0.5);
            Assert.Equal(row.Id, preview.ship.Require<ShipManager>().GetCurrentShipIdActive());
            Assert.DoesNotContain(preview.ship.GetAllInChildren<Gun>(), gun => gun.lastTimeStartFire > 0f);
        }
        Assert.Equal(position, preview.ship.Transform.Position);
        Assert.False(preview.ship.Require<PlayerShipInput>().Enabled);
        Assert.Empty(range.Host.Errors);
    }

    [Theory]
    [InlineData(480, 16, 7, 0.7f), InlineData(480, 3, 3, 0.7f), InlineData(2, 16, 1, 0.25f)]
    public void Bloom_halves_the_image_until_it_is_less_than_four_pixels_high(int height, int maxIterations, int iterations, float sampleScale)
    {
        var steps = BloomCore.CalculateSteps(height, maxIterations);
        Assert.Equal(iterations, steps.Iterations);
        Assert.Equal(sampleScale, steps.SampleScale, 0.01f);
    }

    [Fact]
    public void The_bloom_setting_turns_bloom_on_and_off_in_battles_but_not_in_the_menu()
    {
        using var host = new Host().StartGame();
        Scenes.Load("battle", new SceneTemplate(() => BattleWorld.Build()));
        host.Frame();
        var bloom = Scenes.Find<MobileBloomORI>()!;
        Assert.Equal(SettingDI.IsBloom(), bloom.Enabled);
        foreach (var isOn in new[] { false, true })
        {
            GlobalStream.Setting.onBloomChanged.Emit(isOn);
            Assert.Equal(isOn, bloom.Enabled);
            Assert.Equal(isOn, bloom.Object.Require<Camera>().Effects.Single().Enabled);
        }
        SettingDI.SetIsBloom(false);
        Scenes.Load(MainMenuManager.SceneName);
        host.Frame();
        Assert.True(Scenes.Find<MobileBloomORI>()!.Enabled);
    }
}
