namespace Vantoria.Content.Enemies;

/// <summary>Templates of the enemies that end levels: "chief/guard" is a large guard with more guns, and "chief_guard" is its id.</summary>
internal static class LastOpponents
{
    public static void Install() => Templates.AddFamily($"{EnemyRow.templateFolder}/chief", Find);

    private static Template? Find(string species) => EnemyTable.GetTemplate(species) is not Template<EnemyInfo> ordinary ? null
        : new Template<EnemyInfo>(() =>
        {
            var enemy = ordinary.Build();
            enemy.Require<ObjectAttribute>().id = $"chief_{species}";
            enemy.Require<Leader>().isLastOpponent = true;
            if (enemy.GetInChildren<PatternGun>() is { } gun) AddSecondPattern(gun);
            return enemy;
        });

    /// <summary>Lets the gun add a second bullet pattern to every other shot.</summary>
    private static void AddSecondPattern(PatternGun gun)
    {
        var second = (gun.attack.IsRing ? Attack.Fan(5) : Attack.Ring(8)).BuildGun(gun.objectAttribute);
        gun.Object.Parent!.Add(second.Object);
        var shots = 0;
        gun.onFired += () =>
        {
            shots++;
            if (shots % 2 == 0) return;
            second.listBulletData = gun.listBulletData;
            second.FireForce();
        };
    }
}
