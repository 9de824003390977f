namespace Vantoria.Player;

/// <summary>The boosters that a VIP player can take into battle for free.</summary>
public static class BoosterDI
{
    private static readonly Dictionary<string, string> BenefitOf = new()
    {
        [GameItemIdCommon.boom] = VipBenefitLibrary.free_boom_booster,
        [GameItemIdCommon.shieldHp] = VipBenefitLibrary.free_shield_hp_booster,
        [GameItemIdCommon.superPower] = VipBenefitLibrary.free_super_power_booster,
        [GameItemIdCommon.slowTime] = VipBenefitLibrary.free_slow_time_booster,
        [GameItemIdCommon.life] = VipBenefitLibrary.free_life_booster,
    };

    private static PerVipLevel<HashSet<string>> freeBoosters = new(FindFreeBoosters);

    static BoosterDI() => Statics.OnReset(() => freeBoosters = new(FindFreeBoosters));

    public static IReadOnlySet<string> GetListUseFree() => freeBoosters.Value;

    public static bool IsUseFree(string boosterId) => freeBoosters.Value.Contains(boosterId);

    private static HashSet<string> FindFreeBoosters() => [.. BenefitOf.Where(x => VipDI.GetBenefitValue(x.Value) > 0f).Select(x => x.Key)];
}
