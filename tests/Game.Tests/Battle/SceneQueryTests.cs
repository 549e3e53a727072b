/*
 * Checks which units the scene's searches return, by distance, HP, facing, camp and master, and
 * when a room counts as cleared. The hero stands at x = 5 facing +x, and tests place dummies so
 * that a limit falls exactly on a distance or one below it. Unless noted, ranges count 10,000 to
 * the unit, so a dummy at x = 8 is 30,000 away. Result lists are compared in order, which here
 * matches the order of creation.
 */
namespace Frameward.Game.Tests.Battle;

public class SceneQueryTests
{
    private readonly Arena _arena = new();

    private BattleScene Scene => _arena.Scene;
    private BattleHero Hero => _arena.Hero;

    [Fact]
    public void EnemyIsChosenByDistanceOrHp()
    {
        // The offset of 0.01 puts first about 30,000.17 away, yet it counts as 30,000: it is found
        // within that range and wins the tie with second, which is exactly three units off on the
        // other side.
        BattleMonster first = TestHit.CreateDummy(_arena, 8, 0.01f), second = TestHit.CreateDummy(_arena, 2), far = TestHit.CreateDummy(_arena, 12);
        second.Attr.SetHp(5);
        Assert.Same(first, Scene.GetClosestEnemy(Hero, false, 30_000, false));
        Assert.Null(Scene.GetClosestEnemy(Hero, false, 29_999, false));
        Assert.Same(far, Scene.GetFarestEnemy(Hero, false, int.MaxValue, false));
        Assert.Same(first, Scene.GetMaxHpEnemy(Hero, false, int.MaxValue, false));
        Assert.Same(second, Scene.GetMinHpEnemy(Hero, false, int.MaxValue, false));
        Assert.Same(first, Scene.GetMinHpEnemy(Hero, isFace: true, int.MaxValue, false));

        first.MasterId = far.EntityIndex;
        Assert.Same(second, Scene.GetClosestEnemy(Hero, false, int.MaxValue, isOnlyMaster: true));
        // The list holds the candidates, not units to skip: first and second are nearer but not in
        // it, and the hero is no enemy of itself, which leaves far.
        Assert.Same(far, Scene.GetClosestEnemy(Hero, [Hero, far], false, int.MaxValue, false));
    }

    [Theory]
    [InlineData(29_999, 0)]
    [InlineData(30_000, 1)]
    public void RandomEnemySearchConsumesRandomNumberOnlyIfEnemyIsInRange(int range, int draws)
    {
        var enemy = TestHit.CreateDummy(_arena, 8);
        // GetRandomNum acts as a counter of draws: reading it adds nothing, as the case without an
        // enemy in range shows, and a search with a hit adds one. A needless draw would shift
        // later random results.
        int before = BattleRandom.GetRandomNum();
        Assert.Same(draws == 0 ? null : enemy, Scene.GetRandomEnemy(Hero, false, range, false));
        Assert.Equal(before + draws, BattleRandom.GetRandomNum());
    }

    [Fact]
    public void RangeQueriesReturnOnlyActorsWithinRange()
    {
        BattleMonster ahead = TestHit.CreateDummy(_arena, 8), behind = TestHit.CreateDummy(_arena, 4, 2);
        // Ahead is 30,000 away and behind about 22,361 (one unit on x, two on z). GetAllEnemyDis3D
        // counts 1000 to the unit, so 3000 reaches both.
        var at = Hero.GetPosition();
        Assert.Equal([ahead, behind], RunQuery<BattleUnit>(list => Scene.GetAllEnemyDis3D(Hero.Camp, at, list, 3000, LayerSceneTag.Layer0)));
        Assert.Equal([behind], RunQuery<BattleUnit>(list => Scene.GetAllEnemyDis2D(Hero.Camp, at, list, 29_999, LayerSceneTag.Layer0)));
        // A limit equal to the distance leaves ahead out here, while the facing query after it
        // takes ahead in. The box query then allows 19,999 to the side and just misses behind.
        Assert.Equal([behind], RunQuery<BattleActor>(list => Scene.GetRangeEnemy(Hero, at, new FInt(30_000), list)));
        Assert.Equal([ahead], RunQuery<BattleActor>(list => Scene.GetRangeEnemy(Hero, 0, list, isFace: true, [30_000])));
        Assert.Equal([ahead], RunQuery<BattleActor>(list => Scene.GetRangeEnemy(Hero, 1, list, isFace: false, [30_000, 19_999])));
        Assert.Equal([ahead], RunQuery<BattleUnit>(list => Scene.GetFaceRangeEnemy(Hero, FFactor.one, list, false)));
        Assert.Equal([behind], RunQuery<BattleActor>(list => Scene.GetRangeFriend(ahead, at, new FInt(40_000), list)));
    }

    [Theory]
    [InlineData(EFFECT_TARGET_TYPE.Enmey, "enemy servant")]
    [InlineData(EFFECT_TARGET_TYPE.EnemyOnlyMaster, "enemy")]
    [InlineData(EFFECT_TARGET_TYPE.AllFriend, "hero self friend")]
    [InlineData(EFFECT_TARGET_TYPE.Friend, "hero friend")]
    [InlineData(EFFECT_TARGET_TYPE.FriendWithoutMaster, "friend")]
    [InlineData(EFFECT_TARGET_TYPE.None, "hero friend enemy servant")]
    public void AttackTargetsDependOnTargetType(EFFECT_TARGET_TYPE type, string expected)
    {
        var names = new Dictionary<BattleUnit, string> { [Hero] = "hero" };
        var self = Add("self", UNIT_CAMP.Hero);
        self.MasterId = Hero.EntityIndex;
        Add("friend", UNIT_CAMP.Hero);
        int enemy = Add("enemy", UNIT_CAMP.Enemy).EntityIndex;
        Add("servant", UNIT_CAMP.Enemy).MasterId = enemy;
        Add("neutral", UNIT_CAMP.Neutral);
        Add("dead", UNIT_CAMP.Enemy).ForceKill();

        // The list starts filled with self, and the call must empty it first: self belongs to the
        // result for AllFriend alone.
        List<BattleUnit> targets = [self];
        Scene.GetAttackTargets(self, targets, type);
        Assert.Equal(expected, string.Join(' ', targets.Select(unit => names[unit])));

        BattleMonster Add(string name, UNIT_CAMP camp)
        {
            var monster = TestHit.CreateDummy(_arena, 10);
            monster.SetCamp(camp);
            names[monster] = name;
            return monster;
        }
    }

    [Fact]
    public void EnemyWithDamageLinkIsListedOnce()
    {
        const int bondBuffId = 1029;
        var arena = new Arena(new ArenaSetup { Heroes = ["Blade", "Lamplighter"] });
        BattleUnit rival = arena.GetHero(1), wisp = TestHit.CreateDummy(arena, 10);
        rival.SetCamp(UNIT_CAMP.Enemy);
        PandoraSystem.AddBuffWithUnit(rival.EntityIndex, rival.EntityIndex, bondBuffId, 0, null);
        // The link makes wisp a target through rival as well as by itself, but it must still
        // appear once.
        PandoraSystem.SetDamageJumpBuffTarget(rival.EntityIndex, wisp.EntityIndex);
        Assert.Equal([rival, wisp], RunQuery<BattleUnit>(list => arena.Scene.GetAttackTargets(arena.Hero, list, EFFECT_TARGET_TYPE.Enmey)));
    }

    [Fact]
    public void RoomIsClearedWhenOnlyDeadBossesRemain()
    {
        const int wardenId = 1101;
        BattleMonster common = TestHit.CreateDummy(_arena, 10), boss = _arena.CreateMonster(wardenId, 12);
        TestHit.CreateDummy(_arena, 14).SetCamp(UNIT_CAMP.Hero);
        Assert.False(Scene.IsMonsterCleanRightNow() || Scene.IsAllBossDead());

        common.ForceKill();
        boss.ForceKill();
        // Dead monsters are enough for IsMonsterCleanRightNow, but IsMonsterClean waits until
        // common is removed. The dead boss and the dummy in the hero camp do not hold it up.
        Assert.True(Scene.IsMonsterCleanRightNow() && Scene.IsAllBossDead() && !Scene.IsMonsterClean());
        common.ReadyRemove();
        Assert.True(Scene.IsMonsterClean() && !Scene.HasMonster());
    }

    private static List<T> RunQuery<T>(Action<List<T>> query)
    {
        List<T> found = [];
        query(found);
        return found;
    }
}
