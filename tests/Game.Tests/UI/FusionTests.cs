using Nimbrel.LocalizationSystem;

namespace Game.Tests.UI;

/// <summary>Tests the fusion of three stones, its probabilities and its price.</summary>
public sealed class FusionTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    public FusionTests()
    {
        LocalizationManager.SetLanguage("en");
        MoneyDI.PlusCoin(10_000f);
        GameItemDI.PlusItem("evolution_stone_1", 7f);
        GameItemDI.PlusItem("fragment", 1f);
    }

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(0f, 40f, 20f, 10f, 30f)]
    [InlineData(17f, 49f, 26f, 12f, 13f)] // halves are rounded up, and the last share gets the remainder
    [InlineData(16f, 61f, 35f, 4f, null)]
    [InlineData(17f, 77f, 23f, null, null)]
    [InlineData(17f, 100f, null, null, null)]
    public void Lucky_items_reduce_the_probability_that_a_fusion_fails(float luck, float first, float? second, float? third, float? fourth)
    {
        float[] shown = [first, .. new[] { second, third, fourth }.OfType<float>()];
        float[] table = shown.Length switch { 1 => [100f], 2 => [60f, 40f], 3 => [50f, 30f, 20f], _ => [40f, 20f, 10f, 30f] };
        var row = EvolutionStoneFusionTable.GetRowById("evolution_stone_1")!;
        row.DictResult.Clear();
        for (var i = 0; i < table.Length; i++) row.DictResult.Add($"evolution_stone_{i + 1}", table[i]);
        try
        {
            var odds = Open().evolutionResultRatioExplorer;
            odds.ApplyLuckyRatio(luck);
            Assert.Equal(shown, odds.GetDictResult().Values);
        }
        finally
        {
            row.CacheDictResult();
        }
    }

    [Fact]
    public void A_fusion_with_a_100_percent_chance_of_success_never_fails()
    {
        Rng.Source = new HighestRandom();
        Assert.Equal("b", PopupFusionEvolutionStone.RandomEvolutionStoneId(new() { ["a"] = 40f, ["b"] = 60f }));
        Assert.Equal("b", PopupFusionEvolutionStone.RandomEvolutionStoneId(new() { ["a"] = 40f, ["b"] = 63f, [""] = -3f }));
    }

    [Fact]
    public void The_price_of_a_fusion_is_charged_when_its_result_is_shown()
    {
        var popup = Open();
        popup.luckyEvolutionMaterialExplorer.listCellUI[2].button.Click();
        // The first ship's ticket can always be selected, even if the player owns none.
        Assert.Equal(["ticket_use_ship_1", "fragment"], popup.luckyEvolutionMaterialExplorer.GetListLuckyMaterialIdSelected());
        popup.buttonEvolve.button.Click();
        popup.buttonEvolve.button.Click();
        host.Run(0.5);
        var effect = PopupFusionEffect.GetView()!;
        // Three stones and two materials are flying apart, and all of them are on the screen.
        var flying = effect.content.Object.Children.Select(x => x.Rect!.ScreenPosition.X).ToList();
        Assert.Equal(5, flying.Count);
        Assert.All(flying, x => Assert.InRange(x, 60f, 660f));
        host.Run(0.5);
        Assert.Equal((10_000f, 7f), (MoneyDI.Coin, GameItemDI.GetAmount("evolution_stone_1")));
        Assert.True(host.RunUntil(() => effect.effectCompleted, 2));
        host.Frame();
        Assert.Equal((10_000f - EvolutionStoneFusionTable.GetPrice("evolution_stone_1"), 0f), (MoneyDI.Coin, GameItemDI.GetAmount("fragment")));
        var stones = GameItemTable.Rows.Where(row => row.Type == GameItemType.EvolutionStone).Sum(row => GameItemDI.GetAmount(row.Id));
        Assert.Equal(effect.successPanel.Active ? 5f : 4f, stones);
        host.Press(Input.BackKey);
        Assert.True(effect.ViewAnim.IsOpened, "The result was closed before the player could see it.");
        host.Run(0.6);
        host.Press(Input.BackKey);
        host.Run(0.5);
        Assert.Equal(("evolution_stone_1", true), (popup.evolutionStoneExplorer.CurrentSelectedId, popup.CanEvolve));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void The_materials_of_a_fusion_fly_out_of_their_slots()
    {
        var popup = Open();
        popup.buttonEvolve.button.Click();
        var ticket = popup.luckyEvolutionMaterialExplorer.listCellUI[0].Object.Rect!;
        Assert.InRange(Vector2.Distance(ticket.ScreenPosition, PopupFusionEffect.GetView()!.content.Object.Children[3].Rect!.ScreenPosition), 0f, 1f);
    }

    [Fact]
    public void A_fusion_does_not_start_without_enough_stones()
    {
        GameItemDI.MinusItem("evolution_stone_1", 5f);
        var popup = Open();
        popup.buttonEvolve.button.Click();
        host.Run(3);
        Assert.Equal((10_000f, 2f), (MoneyDI.Coin, GameItemDI.GetAmount("evolution_stone_1")));
        Assert.False(ViewResources.Instance.IsHasViewInstance("popup fusion effect"));
    }

    [Fact]
    public void The_fusion_popup_scrolls_to_the_stone_for_which_it_was_opened()
    {
        var popup = PopupFusionEvolutionStone.OpenStatic("evolution_stone_9")!;
        host.Run(0.5);
        var chosen = popup.evolutionStoneExplorer.Object.GetAllInChildren<EvolutionStoneCellUI>().Find(cell => cell.isSelected)!;
        Assert.Equal("evolution_stone_9", chosen.id);
        Assert.InRange(chosen.Object.Rect!.ScreenPosition.X, 60f, 660f);
    }

    private PopupFusionEvolutionStone Open()
    {
        var popup = PopupFusionEvolutionStone.OpenStatic()!;
        host.Run(0.5);
        return popup;
    }

    private sealed class HighestRandom : Random
    {
        public override int Next() => int.MaxValue - 1;
    }
}
