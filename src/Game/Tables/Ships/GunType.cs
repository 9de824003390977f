namespace GameDataTable;

public enum GunType { Null = -1, Normal, Homing, Laser, Normal2, Shield, Sub, BallShield }
