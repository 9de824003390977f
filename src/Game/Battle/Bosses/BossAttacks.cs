namespace Boss;

// These classes only give the attacks their names, which the object tree and the log show.

public class Boss1_Attack1 : BossCombat_AimThenFire;
public class Boss1_Attack2 : BossCombat_AimThenFire;
public class Boss1_Attack3 : BossCombat_JustFire;

public class Boss2_Attack1 : BossCombat_JustFire;
public class Boss2_Attack2 : BossCombat_JustFire;
public class Boss2_Attack3 : BossCombat_AimThenFire;

public class Boss3_Attack1 : BossCombat_JustFire;
public class Boss3_Attack2 : BossCombat_AimThenFire;
public class Boss3_Attack3 : BossCombat_JustFire;

public class Boss5_Attack1 : BossCombat_JustFire;
public class Boss5_Attack2 : BossCombat_AimWhileFire;
public class Boss5_Attack3 : BossCombat_JustFire;
public class Boss5_Attack4 : BossCombat_JustFire;
public class Boss5_Attack5 : BossCombat_JustFire;
public class Boss5_Attack6 : BossCombat_AimThenFire;

public class Boss6_Attack1 : BossCombat_AimWhileFire;
public class Boss6_Attack2 : BossCombat_JustFire;
public class Boss6_Attack3 : BossCombat_JustFire;
public class Boss6_Attack4 : BossCombat_JustFire;
public class Boss6_Attack5 : BossCombat_JustFire;
public class Boss6_Attack6 : BossCombat_JustFire;

public class Boss7_Attack1 : BossCombat_AimThenFire;
public class Boss7_Attack2 : BossCombat_AimThenFire;
public class Boss7_Attack3 : BossCombat_JustFire;
public class Boss7_Attack4 : BossCombat_JustFire;
public class Boss7_Attack5 : BossCombat_JustFire;

public class Boss8_Attack1 : BossCombat_JustFire;
public class Boss8_Attack2 : BossCombat_AimThenFire;
public class Boss8_Attack3 : BossCombat_JustFire;

public class Boss10_Attack1 : BossCombat_JustFire;
public class Boss10_Attack2 : BossCombat_AimWhileFire;
public class Boss10_Attack3 : BossCombat_JustFire;
public class Boss10_Attack4 : BossCombat_JustFire;
public class Boss10_Attack5 : BossCombat_JustFire;
public class Boss10_Attack6 : BossCombat_JustFire;

public class Boss11_Attack1 : BossCombat_AimWhileFire;
public class Boss11_Attack2 : BossCombat_JustFire;
public class Boss11_Attack3 : BossCombat_JustFire;
public class Boss11_Attack4 : BossCombat_JustFire;
public class Boss11_Attack5 : BossCombat_JustFire;
public class Boss11_Attack6 : BossCombat_JustFire;

public class Boss12_Attack1 : BossCombat_AimWhileFire;
public class Boss12_Attack2 : BossCombat_JustFire;
public class Boss12_Attack3 : BossCombat_JustFire;
public class Boss12_Attack4 : BossCombat_JustFire;
public class Boss12_Attack5 : BossCombat_AimThenFire;
public class Boss12_Attack6 : BossCombat_JustFire;
public class Boss12_Attack7 : BossCombat_AimWhileFire;

public class Boss14_Attack1 : BossCombat_JustFire;
public class Boss14_Attack2 : BossCombat_JustFire;
public class Boss14_Attack3 : BossCombat_JustFire;
public class Boss14_Attack4 : BossCombat_JustFire;

public class Boss15_Attack1 : BossCombat_JustFire;
public class Boss15_Attack2 : BossCombat_JustFire;
public class Boss15_Attack3 : BossCombat_JustFire;
public class Boss15_Attack4 : BossCombat_JustFire;
public class Boss15_Attack5 : BossCombat_JustFire;
public class Boss15_Attack6 : BossCombat_JustFire;

public class Boss16_Attack1 : BossCombat_JustFire;
public class Boss16_Attack2 : BossCombat_JustFire;
public class Boss16_Attack3 : BossCombat_JustFire;
public class Boss16_Attack4 : BossCombat_JustFire;
public class Boss16_Attack5 : BossCombat_AimThenFire;
public class Boss16_Attack6 : BossCombat_JustFire;

public class Boss17_Attack1 : BossCombat_JustFire;
public class Boss17_Attack2 : BossCombat_JustFire;
public class Boss17_Attack3 : BossCombat_AimWhileFire;
public class Boss17_Attack4 : BossCombat_JustFire;
public class Boss17_Attack5 : BossCombat_JustFire;

public class Boss18_Attack1 : BossCombat_AimThenFire;
public class Boss18_Attack2 : BossCombat_JustFire;
public class Boss18_Attack3 : BossCombat_JustFire;
public class Boss18_Attack4 : BossCombat_JustFire;
public class Boss18_Attack5 : BossCombat_JustFire;
public class Boss18_Attack6 : BossCombat_AimWhileFireAdvanced;

public class Boss22_Attack1 : BossCombat_AimWhileFire;
public class Boss22_Attack2 : BossCombat_JustFire;
public class Boss22_Attack3 : BossCombat_JustFire;
public class Boss22_Attack4 : BossCombat_JustFire;
public class Boss22_Attack5 : BossCombat_JustFire;
public class Boss22_Attack6 : BossCombat_AimWhileFire;

public class Boss23_Attack1 : BossCombat_JustFire;
public class Boss23_Attack2 : BossCombat_JustFire;
public class Boss23_Attack3 : BossCombat_JustFire;
public class Boss23_Attack4 : BossCombat_JustFire;
public class Boss23_Attack5 : BossCombat_AimWhileFire;
public class Boss23_Attack6 : BossCombat_JustFire;
public class Boss23_Attack7 : BossCombat_JustFireAdvanced;

public class Boss24_Attack1 : BossCombat_JustFire;
public class Boss24_Attack2 : BossCombat_JustFire;
public class Boss24_Attack3 : BossCombat_JustFire;
public class Boss24_Attack4 : BossCombat_JustFire;
public class Boss24_Attack5 : BossCombat_AimThenFire;
public class Boss24_Attack6 : BossCombat_JustFire;

public class Boss25_Attack1 : BossCombat_JustFire;
public class Boss25_Attack2 : BossCombat_JustFire;
public class Boss25_Attack3 : BossCombat_JustFire;
public class Boss25_Attack4 : BossCombat_JustFire;
public class Boss25_Attack5 : BossCombat_JustFire;
public class Boss25_Attack6 : BossCombat_JustFire;
public class Boss25_Attack7 : BossCombat_JustFire;
public class Boss25_Attack8 : BossCombat_AimWhileFire;

