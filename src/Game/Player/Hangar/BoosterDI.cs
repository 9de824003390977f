namespace Vantoria.Player;

/// <summary>The boosters that a VIP player takes into battle without spending any.</summary>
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

    private static PerVipLevel<HashSet<string>> free = new(FindFree);

    static BoosterDI() => Statics.OnReset(() => free = new(FindFree));

    public static IReadOnlySet<string> GetListUseFree() => free.Value;

    public static bool IsUseFree(string boosterId) => free.Value.Contains(boosterId);

    private static HashSet<string> FindFree() => [.. BenefitOf.Where(x => VipDI.GetBenefitValue(x.Value) > 0f).Select(x => x.Key)];
}
