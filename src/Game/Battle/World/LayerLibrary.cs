namespace Vantoria.Battle;

/// <summary>Collision layers of a battle, and the pairs of layers that collide.</summary>
public static class LayerLibrary
{
    public const int Default = 0;
    public const int Player = 1;
    public const int Enemy = 2;
    public const int PlayerBullet = 3;
    public const int EnemyBullet = 4;
    public const int ScreenBorder = 5;
    public const int Pickup = 6;

    /// <summary>Layer of the area in which a ship collects pickups. Bullets pass through this area.</summary>
    public const int Collector = 7;

    /// <summary>Objects that shield a ship from hits.</summary>
    public const int Shield = 8;

    public static int ScreenBorderLayer => ScreenBorder;

    public static int PlayerMask => 1 << Player;
    public static int EnemyMask => 1 << Enemy;
    public static int PlayerBulletMask => 1 << PlayerBullet;
    public static int EnemyBulletMask => 1 << EnemyBullet;
    public static int ScreenBorderMask => 1 << ScreenBorder;

    /// <summary>Sets which layers collide.</summary>
    public static void SetLayerCollisions()
    {
        Contacts.SetLayersCollide(Player, Enemy);
        Contacts.SetLayersCollide(Player, Pickup);
        Contacts.SetLayersCollide(Collector, Pickup);
        Contacts.SetLayersCollide(Shield, Enemy);
        // Bullets are destroyed by everything they collide with, so let them collide only with their targets and the screen's border.
        Contacts.SetLayersCollide(Shield, EnemyBullet);
        Contacts.SetLayersCollide(PlayerBullet, Enemy);
        Contacts.SetLayersCollide(PlayerBullet, ScreenBorder);
        Contacts.SetLayersCollide(EnemyBullet, Player);
        Contacts.SetLayersCollide(EnemyBullet, ScreenBorder);
    }
}

/// <summary>Tags that distinguish objects on the same layer.</summary>
public static class TagLibrary
{
    public const string Player = "Player";
    public const string Enemy = "Enemy";
    public const string Monster = "Monster";
    public const string MiniBoss = "Mini Boss";
    public const string Boss = "Boss";
    public const string Rock = "Rock";
}
