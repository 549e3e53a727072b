/*
 * Plays whole battles with SoloTestGame and compares the result, the calls to the Lua bridge and
 * the visited rooms with what each level should produce. A test enters a battle, may watch it
 * through the OnFrame callback, and lets RunUntil or FinishBattle advance it. UseAutoFight decides
 * whether the hero acts alone; tests that steer it switch this off and use WalkTowardsUntil.
 * OnFrame has room for one callback, which WalkTowardsUntil replaces and then clears.
 */
using Netprotocol;
using static Frameward.App.Tests.Levels.SoloTestGame;

namespace Frameward.App.Tests.Levels;

/// <summary>Plays complete levels of the sample game, from entering the battle to the result.</summary>
public sealed class LevelTests : IDisposable
{
    private readonly SoloTestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void DragonConferenceAlwaysReportsWin(bool isAutoFight)
    {
        _game.EnterBattle("Dragon", isAuto: isAutoFight);
        var report = _game.FinishBattle();
        Assert.Equal(FinishType.Win, report.FinishType);
        // The report says win in both cases, and only the conference result tells them apart: 1
        // with three deaths when fighting, 0 with no deaths when idle.
        Assert.Equal(isAutoFight ? (1, 3) : (0, 0), (Manager.GetDragonConferenceResult()![0], report.DeathEntityList.Count));
        Assert.Empty(Errors);
    }

    [Fact]
    public void SoulPartnersFightForHero()
    {
        _game.EnterBattle("Cindral");
        var partners = Scene.GetAllMonster().FindAll(monster => monster.GetMaster() == Hero);
        Assert.Equal([1211, 1212], partners.Select(partner => partner.monsterData.config.id));
        HashSet<int> cast = [];
        // Collects the skill in use in every frame, with 0 for a partner that uses none, which is
        // why 0 is among the expected values.
        _game.OnFrame = () => cast.UnionWith(partners.Select(partner => partner.SkillController.m_CurFreeSkill?.RealSkillId ?? 0));
        Assert.Equal(FinishType.Win, _game.FinishBattle().FinishType);
        const int thrust = 30507, pass = 30517, spark = 50107; // the lancer only uses its pass if enemies are at the right distance
        // The pass is removed before comparing because its use depends on distances. The other ids
        // must all have occurred, and no unknown one.
        Assert.Equal([0, thrust, spark], cast.Order().Except([pass]));
        Assert.Empty(Errors);
    }

    [Fact]
    public void CausewayBattleReportMatchesObservedEvents()
    {
        _game.EnterBattle("Causeway");
        long hits = 0, criticals = 0, hitsTaken = 0, dialogueFrames = 0;
        var hero = Hero;
        var observedActors = new HashSet<BattleActor>();
        _game.OnFrame = () =>
        {
            // Add returns false for a known actor, so each gets one listener however many frames
            // pass. Checking in every frame is needed because monsters appear during the battle.
            foreach (var unit in Scene.GetAllMonster().Append<BattleActor>(hero).Where(observedActors.Add))
                unit.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHurted, (_, _) => Count(unit));
            dialogueFrames += BattleMain.Instance.Battle!.GetBattleFlow() == BATTLE_FLOW_TYPE.Talking ? 1 : 0;
        };
        // Waits for the second room and for a state in which the hero can be damaged, then forces
        // a death so that at least one revival is reported.
        _game.RunUntil(() => Scene.ID == 10002 && hero.StateController.CanBeDamage());
        hero.ForceKill();
        _game.RunUntil(Manager.IsSendFinishBattle);
        // Health in thousandths, so half of the maximum gives 500. The long factor prevents an
        // overflow, and the value is taken before FinishBattle runs on.
        long healthLeft = hero.Attr.HP * 1000L / hero.Attr.GetMaxHp();
        var report = _game.FinishBattle();

        Assert.Equal(FinishType.Win, report.FinishType);
        Assert.Equal([10001, 10002, 10003], _game.VisitedRoomIds);
        Assert.Contains("ShowDialogView 1", _game.LuaBridgeCalls);
        var statistics = BattleMain.Instance.Statistics!;
        ulong uid = hero.GetUid();
        Assert.Equal((hits, criticals, hitsTaken), (statistics.GetAttackCount(uid), statistics.GetCritCount(uid), statistics.GetBeHitCount(uid)));
        long rebirths = _game.LuaBridgeCalls.Count(call => call.Contains("ShowRevivePopView"));
        Assert.InRange(rebirths, 1, 3);
        // Every offer of a revival must match one death and one return.
        Assert.Equal((rebirths, rebirths), (statistics.GetDeadCount(uid), statistics.GetRebornCount(uid)));
        // The report must contain every monster that the server sent, but may contain further
        // entities.
        Assert.Superset(GetServerMonsterUids().ToHashSet(), report.DeathEntityList.ToHashSet());

        // The reported time does not include the dialogue, except for the step that opens it.
        long time = report.RankConditions[0].RankValue;
        // With 101 frames of dialogue, for example, the reported time must be exactly 100 steps
        // shorter than the whole battle.
        Assert.Equal((dialogueFrames - 1) * Arena.StepMs, report.MaxFrameId * Arena.StepMs - time);
        Assert.Equal([time, rebirths, healthLeft], report.RankConditions.Select(rank => rank.RankValue));
        // One point for winning, one for less than 300,000 ms and one for at least half health. A
        // time of 250,000 with 400 thousandths left gives 2.
        Assert.Equal(1 + (time < 300_000 ? 1 : 0) + (healthLeft >= 500 ? 1 : 0), report.ScoreType);

        // Wait until all drops have been collected.
        _game.RunFrames(80);
        // Takes the drops that the server listed for the entities that died. Both sides are sorted
        // below because the order of collecting does not matter.
        var left = _game.Info.DropList.Where(listed => report.DeathEntityList.Contains(listed.Uid)).SelectMany(listed => listed.Drops).ToList();
        Assert.Equal(left.Select(drop => (drop.Type, drop.Id, drop.Count)).Order(), _game.GetCallArguments("PickUpItem").Select(n => (n[0], n[1], n[2]))
            .Order());
        Assert.Equal([1, 2, 3, 4, 8], left.Select(drop => drop.Type).Distinct().Order());
        Assert.Empty(Errors);

        void Count(BattleActor victim)
        {
            // Hits that land after the result was sent are left out of the counts.
            if (Manager.IsSendFinishBattle())
                return;
            hitsTaken += victim == hero ? 1 : 0;
            // A hit on an enemy of the hero counts as dealt, and one on the hero as taken. Hits on
            // other actors change nothing.
            hits += victim.IsEnemy(hero) ? 1 : 0;
            criticals += victim.IsEnemy(hero) && victim.BeHitState == ATTACKRESULT_TYPE.Critical ? 1 : 0;
        }
    }

    [Fact]
    public void RoomKeepsStateWhenReenteredThroughPortal()
    {
        _game.EnterBattle("Causeway:Veteran");
        var jar = Scene.GetAllDestructible()[0];
        // Breaks the jar before leaving the room, so that its absence can be checked on return.
        new TestHit(1).Apply(Hero, jar);
        // The pattern binds the phase only if room 10002 is in phase 2, so the check for living
        // monsters is not made on another phase.
        _game.RunUntil(() => Scene is { ID: 10002, Room.SceneData.currentPhase: { globalId: 2 } phase } && phase.IsMonsterCleanRightNow());
        _game.UseAutoFight = false;
        WalkTowardsUntil(9.7f, 0, () => Scene.ID == 10001);
        _game.RunFrames(60);
        // Positions are integers with 10,000 to the unit, so the hero must stand between 9.0 and
        // 11.5, close to the portal at 9.7.
        Assert.InRange(Hero.GetPosition().x, 90_000, 115_000);
        Assert.Empty(Scene.GetAllMonster());
        Assert.InRange(Scene.GetAllDestructible().Count, 0, 1);
        // The place where the jar stood must stay passable, and the room must not have its
        // monsters again.
        Assert.False(Scene.BlockData.IsInBlock(new FVector3(6.75f, 0, 1.75f)));
        Assert.Contains("PickUpItem 3 1 5", _game.LuaBridgeCalls);

        _game.UseAutoFight = true;
        _game.RunUntil(() => Scene.ID == 10003);
        _game.RunFrames(8);
        Assert.Equal([10001, 10002, 10001, 10002, 10003], _game.VisitedRoomIds);
        Assert.Empty(Errors);
    }

    [Fact]
    public void IdleHeroIsDefeatedInCauseway()
    {
        // Without this the hero would be revived and the battle would not end with its death.
        _game.AutoRevive = false;
        _game.EnterBattle("Causeway", isAuto: false);
        var report = _game.FinishBattle();
        Assert.Equal((FinishType.Failure, 0, true), (report.FinishType, report.ScoreType, Hero.IsDead()));
        Assert.Empty(Errors);
    }

    [Fact]
    public void BattleIsLostWhenTimeExpiresInClearedRoom()
    {
        _game.EnterBattle("Causeway:Veteran");
        // The room is cleared first and the hero then stays in it, so the time limit of 480,000 ms
        // is the reason for the defeat. The hero is still alive at the end.
        _game.RunUntil(() => Scene.Room.SceneData.isVia);
        _game.UseAutoFight = false;
        var report = _game.FinishBattle();
        Assert.Equal((FinishType.Failure, 480_000L, true), (report.FinishType, report.RankConditions[0].RankValue, Hero.IsAlive()));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("Lesson")]
    [InlineData("Lesson:Lamplighter")]
    public void LessonShowsTipsInOrderAndFinishes(string token)
    {
        _game.EnterBattle(token);
        bool hasPaused = false;
        // The pause is over long before the battle ends, so it is remembered as soon as it is
        // seen.
        _game.OnFrame = () => hasPaused |= Flow == BATTLE_FLOW_TYPE.Pause;
        Assert.Equal(FinishType.Win, _game.FinishBattle().FinishType);
        // The complete order of dialogues and tips is fixed. Tip 1 is closed twice, and
        // GiveUpBattle is called at the end although the result is a win.
        Assert.Equal(
            [
                "ShowDialogView 2", "ShowGuideTip true 1", "ShowGuideTip false 1", "ShowGuideTip true 2", "ShowGuideTip false 1", "ShowGuideTip false 2",
                "ShowGuideTip true 3", "ShowGuideTip true 4", "ShowGuideTip true 5", "ShowGuideTip false 5", "ShowDialogView 3", "GiveUpBattle",
            ],
            _game.LuaBridgeCalls.Where(call => call.Split(' ')[0] is "ShowDialogView" or "ShowGuideTip" or "GiveUpBattle"));
        Assert.True(hasPaused);
        Assert.Empty(Errors);
    }

    [Fact]
    public void HeroAtFrontEdgeOfRoomCannotMissLineOfLight()
    {
        const int beyondFrontEdge = -9;
        _game.EnterBattle("Lesson", isAuto: false);
        _game.RunUntil(() => _game.LuaBridgeCalls.Contains("ShowGuideTip true 1"));
        // The target at -9 lies behind the edge, so the hero is pressed against it, first until z
        // is below -2.85 and then along it until x is above 11.
        WalkTowardsUntil(4, beyondFrontEdge, () => Hero.GetPosition().z < -28_500);
        WalkTowardsUntil(12, beyondFrontEdge, () => Hero.GetPosition().x > 110_000);
        _game.RunFrames(10);
        Assert.Contains("ShowGuideTip true 2", _game.LuaBridgeCalls);
    }

    /// <summary>The hero always stands outside the red warning areas, but keeps hitting the puffcap.</summary>
    [Theory]
    [InlineData(0, 20_000)]
    [InlineData(24_000, 0)]
    [InlineData(36_000, 15_000)]
    public void DodgeIsTaughtSoonEvenIfHeroAvoidsPuffcapsAttacks(int distanceX, int distanceZ)
    {
        const int puffcapId = 1007;
        _game.EnterBattle("Lesson");
        _game.RunUntil(() => _game.LuaBridgeCalls.Contains("ShowGuideTip false 2"));
        _game.UseAutoFight = false;
        BattleMonster? puffcap = null;
        _game.OnFrame = () =>
        {
            // Looked up before the early return, so that the conditions outside see the current
            // puffcap even during a pause.
            puffcap = Scene.GetAllMonster().Find(monster => monster.monsterData.config.id == puffcapId);
            if (puffcap == null || Flow == BATTLE_FLOW_TYPE.Pause)
                return;
            var position = puffcap.GetPosition();
            // Shifts the hero along z towards the middle of the room and, if the distance is
            // large, beyond it: with z at 10,000 and a distance of 20,000 it stands at -10,000.
            position = position with { x = position.x - distanceX, z = position.z > 0 ? position.z - distanceZ : position.z + distanceZ };
            Hero.ForceSetPosition(position, true);
            // Takes one hundredth of the maximum health in each frame, so the puffcap reaches its
            // locked health gradually.
            new TestHit(puffcap.Attr.GetMaxHp() / 100).Apply(Hero, puffcap);
        };
        // Once the health is locked the tip must not have been shown yet. It then has 70 frames to
        // appear, counted by the condition below.
        _game.RunUntil(() => puffcap?.IsLockHp == true);
        Assert.DoesNotContain("ShowGuideTip true 3", _game.LuaBridgeCalls);
        int frames = 0;
        _game.RunUntil(() => ++frames > 70 || _game.LuaBridgeCalls.Contains("ShowGuideTip true 3"));
        Assert.Contains("ShowGuideTip true 3", _game.LuaBridgeCalls);
        Assert.True(puffcap!.IsOnFreeSkill(), "The tip is about red ground, but there is none");
    }

    [Fact]
    public void HeroAndAllyClearUndercroft()
    {
        _game.EnterBattle("Undercroft");
        var ally = Scene.GetAllHeros()[1];
        _game.RunFrames(90);
        Assert.False(ally.AIEnable);
        // Checked before the fight, when the ally must not act yet and the hero must already have
        // this buff.
        Assert.True(Hero.BuffController.IsExitIdBuff(1091));

        var seen = new HashSet<string>();
        // Each mechanic is active for part of the battle only, so the names are gathered over all
        // frames and compared at the end.
        _game.OnFrame = () => seen.UnionWith(GetActiveMechanics(ally));
        Assert.Equal(FinishType.Win, _game.FinishBattle().FinishType);
        Assert.Equal([30001, 30002, 30003, 30005, 30003, 30004], _game.VisitedRoomIds);
        Assert.Superset(new HashSet<string> { "parted", "Layer1", "Layer2", "sown", "unlimited", "maelstrom", "halo" }, seen);
        Assert.True(BattleMain.Instance.Statistics!.GetHurtAmount(ally.GetUid()) > 0);
        Assert.Empty(Errors);
    }

    /// <summary>The hero must switch to the other scene layer to fight the remaining monsters.</summary>
    [Fact]
    public void AutoFightingHeroClearsBothSceneLayers()
    {
        _game.EnterBattle("Undercroft");
        _game.RunUntil(() => Scene.ID == 30002);
        _game.RunFrames(60);
        // Without the ally, the hero has to clear both layers alone. The tip about the cleared
        // side must appear exactly once.
        Scene.GetAllHeros()[1].ForceKill();
        _game.RunUntil(() => Scene.ID == 30003);
        Assert.Single(_game.LuaBridgeCalls, call => call.Contains("Tip_OneSideClear"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void MirrorMovesHeroToLayerWithEnemies()
    {
        // Set before the battle is entered. The check further down makes sure that changing the
        // layer does not bring the fog back.
        Preferences.Set("SceneFogEnabled", 0);
        _game.EnterBattle("Undercroft");
        AutoFightToRoom(30002);
        var first = Hero.GetSceneTag();
        WalkTowardsUntil(-4.5f, 1.8f, () => Hero.GetSceneTag() != first);
        _game.RunFrames(60);
        Assert.False(World.Environment.FogEnabled);
        // Leaves enemies only in the layer the hero came from. ToArray completes the selection
        // before the first kill changes the scene.
        foreach (var monster in Scene.GetAllMonster().Where(monster => monster.Camp == UNIT_CAMP.Enemy && monster.GetSceneTag() != first).ToArray())
            monster.ForceKill();
        // Automatic fighting is off and the stick is released, so it is contact with the mirror
        // that brings the hero back.
        _game.RunUntil(() => Hero.GetSceneTag() == first);
        Assert.Empty(Errors);
    }

    [Fact]
    public void RegionsMirrorsAndPortalsTriggerOnContact()
    {
        _game.EnterBattle("Undercroft", isAuto: false);
        WalkTowardsUntil(-2.5f, 1.3f, () => Hero.BuffController.IsExitIdBuff(1017));
        Assert.True(Hero.Attr.HP < Hero.Attr.GetMaxHp());

        AutoFightToRoom(30002);
        var layer = Hero.GetSceneTag();
        WalkTowardsUntil(-4.5f, 1.8f, () => Hero.GetSceneTag() != layer);
        // The hero must step away from the mirror before touching it again, otherwise there would
        // be no second contact.
        WalkTowardsUntil(-6.5f, 0, () => Hero.GetPosition().x < -60_000);
        WalkTowardsUntil(-4.5f, 1.8f, () => Hero.GetSceneTag() == layer);

        AutoFightToRoom(30003);
        // Removes the buff first, so that finding it afterwards proves that the region has given
        // it.
        Hero.BuffController.RemoveBuffWithIds([1003]);
        WalkTowardsUntil(-3.5f, 1.4f, () => Hero.BuffController.IsExitIdBuff(1003));
        // Reaching the door is enough here. The battle is not won, so finishing it reports that
        // the hero gave up.
        WalkTowardsUntil(-8.5f, 0, () => Hero.BattleDoor != null);
        Assert.Equal(FinishType.GiveUp, _game.FinishBattle().FinishType);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Names what is going on in the current frame. Names may repeat, for example once per monster,
    /// so the caller collects them in a set.
    /// </summary>
    private static IEnumerable<string> GetActiveMechanics(BattleHero ally)
    {
        if (Scene.SenceLayerVisibleActive && ally.GetSceneTag() != Hero.GetSceneTag())
            yield return "parted";
        if (Hero.BuffController.IsExitIdBuff(1501) && ally.BuffController.IsExitIdBuff(1021))
            yield return "halo";
        foreach (var monster in Scene.GetAllMonster().Where(monster => monster.Camp == UNIT_CAMP.Enemy))
        {
            yield return monster.GetSceneTag().ToString();
            if (monster.HasMaster() && monster.monsterData.config.id == 1002)
                yield return "sown";
            if (monster.monsterData.IsLoop)
                yield return "unlimited";
            if (monster.SkillController.m_CurFreeSkill?.RealSkillId == 32200)
                yield return "maelstrom";
        }
    }

    /// <summary>
    /// Goes from rooms through phases, entities and waves down to the single monsters. Normal and
    /// boss phases are joined, since both must appear in the report.
    /// </summary>
    private IEnumerable<ulong> GetServerMonsterUids() => _game.Info.LevelInfo.RoomInfos
        .SelectMany(room => room.SceneInfo.NormalList.Concat(room.SceneInfo.BossList))
        .SelectMany(phase => phase.EntityList).SelectMany(entity => entity.MonsterGroupList)
        .SelectMany(wave => wave.MonsterList).Select(monster => monster.BaseInfo.Uid);

    /// <summary>
    /// Leaves automatic fighting off, so that WalkTowardsUntil can steer the hero afterwards.
    /// </summary>
    private void AutoFightToRoom(int room)
    {
        _game.UseAutoFight = true;
        _game.RunUntil(() => Scene.ID == room);
        _game.UseAutoFight = false;
    }

    /// <summary>Moves the hero towards a position until the condition is met.</summary>
    private void WalkTowardsUntil(float x, float z, Func<bool> condition)
    {
        // Replaces any callback that was set before and leaves none behind, so set others only
        // after this method has returned.
        _game.OnFrame = () =>
        {
            // Worked out again in every frame, so the hero corrects its course after being pushed
            // or moved to another room.
            var direction = new Vec3(x, 0, z) - Hero.GetPosition().vector3;
            if (!Hero.AIToggle)
                Manager.ActorMove(new Vec2(GetStickAxisValue(direction.X), GetStickAxisValue(direction.Z)));
        };
        _game.RunUntil(condition);
        _game.OnFrame = null;
        // Releases the stick, as the hero would otherwise keep walking.
        Manager.ActorMove(Vec2.Zero);

        // Each axis is -1, 0 or 1. A difference of -3 gives -1 and one of 0.1 gives 0, so the hero
        // does not swing around the target.
        static int GetStickAxisValue(float direction) => Math.Abs(direction) < 0.2f ? 0 : Math.Sign(direction);
    }
}
