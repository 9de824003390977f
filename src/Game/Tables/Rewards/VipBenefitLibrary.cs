namespace GameDataTable;

/// <summary>Ids of all VIP benefits.</summary>
public static class VipBenefitLibrary
{
    public const string increase_max_energy = "increase_max_energy";
    public const string increase_percent_attack = "increase_percent_attack";
    public const string increase_max_spin_free_in_day = "increase_max_spin_free_in_day";
    public const string gem_when_defeat_boss_first = "gem_when_defeat_boss_first";
    public const string free_use_more_first_x_ship = "free_use_more_first_x_ship";
    public const string multi_coin_when_defeat_boss_first = "multi_coin_when_defeat_boss_first";
    public const string reduce_spin_cost_percent = "reduce_spin_cost_percent";
    public const string increase_revive = "increase_revive";
    public const string increase_gem_achievement_reward = "increase_gem_achievement_reward";
    public const string free_boom_booster = "free_boom_booster";
    public const string free_shield_hp_booster = "free_shield_hp_booster";
    public const string free_super_power_booster = "free_super_power_booster";
    public const string free_slow_time_booster = "free_slow_time_booster";
    public const string free_life_booster = "free_life_booster";
    public const string double_daily_quest = "double_daily_quest";
    public const string double_daily_reward = "double_daily_reward";
    public const string remove_wait_time_next_special_mission = "remove_wait_time_next_special_mission";
}
