/*
 * Tests the AI of monsters and heroes by running behavior trees in a simulated battle and checking
 * the outcome after a number of steps. The constructor builds an arena with a hero and one
 * barkling. StartTree writes a small tree into the in-memory files, switches the barkling to it
 * and turns its AI on. Such trees report progress through the custom fields a and b, which
 * CreateIncrementXml counts up and GetFields reads. Other tests let units use their own AI
 * instead. Time passes only in RunSteps and RunStepsUntil, so the order of changes and steps
 * matters.
 */
namespace Frameward.Game.Tests.Battle.Ai;

public class BehaviorTreeAgentTests
{
    private const int BarklingMonsterId = 1001;

    /// <summary>
    /// The arena holds this same object, so StartTree can add a file after the arena has been
    /// built.
    /// </summary>
    private readonly MemorySource _files = new();
    private readonly Arena _arena;
    private readonly BattleMonster _monster;

    /// <summary>
    /// xUnit creates a new instance for each test case, so each row of a theory gets a fresh arena
    /// and barkling. The 30 steps run before the test body, and step counts in the tests start
    /// after them.
    /// </summary>
    public BehaviorTreeAgentTests()
    {
        _arena = new Arena(new ArenaSetup { Files = _files });
        _monster = _arena.CreateMonster(BarklingMonsterId, 15);
        _arena.RunSteps(30);
    }

    private MainAgent Agent => _monster.Agent!;

    [Fact]
    public void SequenceResumesAfterWaitAndRunsOnce()
    {
        // After 10 steps the pause of 300 still holds the sequence at its wait, so only a has been
        // counted. 20 steps later b has followed while a is still 1: the sequence went on behind
        // the wait, and a finished tree without a loop did not start again.
        StartTree($"""<sequence>{CreateIncrementXml("a")}<action call="Action_KeepStill(300, 300, 0)"/><wait/>{CreateIncrementXml("b")}</sequence>""");
        _arena.RunSteps(10);
        Assert.Equal((1, 0), GetFields());
        _arena.RunSteps(20);
        Assert.Equal((1, 1), GetFields());
    }

    [Fact]
    public void TreeRestartsAfterEventHandler()
    {
        // Roaming holds the loop at its wait, so a stays 1, and an event without a handler changes
        // nothing. The alarm handler runs in the next step and sets b to 1. The loop starts over
        // only after that, which is why a is 2 in the last check but not in the one before.
        StartTree($"""<loop><sequence>{CreateIncrementXml("a")}<action call="Action_PathRoam()"/><wait/></sequence></loop><on event="alarm">{CreateIncrementXml("b")}</on>""");
        _arena.RunSteps(3);
        Agent.FireEvent("unknown");
        _arena.RunSteps(3);
        Agent.FireEvent("alarm");
        _arena.RunSteps();
        Assert.Equal((1, 1), GetFields());
        _arena.RunSteps(3);
        Assert.Equal((2, 1), GetFields());
    }

    [Fact]
    public void ResetActionRestartsTreeOnNextTick()
    {
        // The reset ends the tick before b is reached, and the next tick begins with the first
        // child again. Three steps therefore give (3, 0).
        StartTree($"""<sequence>{CreateIncrementXml("a")}<action call="Action_ResetAction()"/>{CreateIncrementXml("b")}</sequence>""");
        _arena.RunSteps(3);
        Assert.Equal((3, 0), GetFields());
    }

    [Theory]
    [InlineData("""<action call="Action_Fly()"/>""", "there is no action Action_Fly")]
    [InlineData("""<action call="Action_Rest(1)"/>""", "Action_Rest requires the arguments (min, max)")]
    [InlineData("""<action call="Action_SearchTarget(Far, 0, true, true)"/>""", "\"Far\" is not a valid SearchTargetType")]
    [InlineData("""<condition call="Condition_HasTarget()" below="true"/>""", "cannot be compared with \"below\"")]
    [InlineData("""<set call="Condition_HasTarget()"/>""", "is not an integer")]
    [InlineData("<loop/>", "needs exactly one child")]
    [InlineData("<loop>", "does not match")]
    public void TreeErrorIsLoggedWithLineNumber(string body, string expected)
    {
        StartTree("\n" + body);
        _arena.RunSteps(3);
        // Assert.Single also demands that a broken tree logs its error once, not again in each of
        // the three steps.
        Assert.Matches(@"^Ai/Test\.xml\(2\): ", Assert.Single(_arena.Errors));
        Assert.Contains(expected, _arena.Errors[0]);
    }

    // The monster is at (15, 0) and faces -x. The hero is at (5, 0).
    [Theory]
    [InlineData("Near(5000, 5000, false, 20000, 0, 0)", 5.8, 8.2, null)]
    [InlineData("Near(5000, 5000, true, 20000, 0, 0)", 5.3, 8.2, null)]
    [InlineData("Near(0, 0, false, 20000, 0, 0)", 13.8, 14.1, -1)] // gives up after 400 ms
    [InlineData("Escape(9000, 9000, 30000, Back, XFirst)", 16.5, 19.5, -1)]
    [InlineData("Escape(9000, 9000, 30000, Forward, XZFirst)", 10.5, 13.5, -1)]
    [InlineData("GotoFixPoint(200000, 0, 20000, true)", 19.5, 20.5, null)]
    [InlineData("GotoFixPoint(250000, 0, 0, false)", 24.5, 25.5, 1)]
    [InlineData("Rest(0, 0)", 15, 15, -1)]
    [InlineData("OT()", 15, 15, -1)]
    [InlineData("GoToDoor()", 15, 15, -1)]
    public void ActionEndsWithMonsterAtExpectedPosition(string action, double minX, double maxX, int? face)
    {
        StartTree($"""<sequence><action call="Action_SearchTarget(Nearest, 0, true, false)"/><action call="Action_{action}"/><wait/>{CreateIncrementXml("a")}</sequence>""");
        // The field a is counted only behind the wait, so this succeeds only if the action ends
        // within 250 steps.
        Assert.True(_arena.RunStepsUntil(() => GetFields().A == 1, 250));
        // Positions are integers in units of 1/10000. The target 250000, for example, is x = 25,
        // and its row accepts 24.5 to 25.5. Rows with 15 as both limits demand that the monster
        // has not moved at all. A face of 1 means +x and -1 means -x.
        Assert.InRange(_monster.GetPosition().x / 10000.0, minX, maxX);
        if (face != null)
            Assert.Equal(face, _monster.GetFaceDirection());
    }

    [Theory]
    [InlineData("GotoFixPoint(250000, 0, 0, true)", 1)]
    [InlineData("GotoFixPoint(250000, 0, 0, true)", 1, true)]
    [InlineData("GotoFixPoint(250000, 0, 0, true)", 20)]
    [InlineData("Near(5000, 5000, true, 20000, 0, 0)", 1)]
    [InlineData("Near(5000, 5000, true, 20000, 0, 0)", 20)]
    public void MonsterResumesInterruptedWalk(string action, int immobileAtStep, bool isStunned = false)
    {
        StartTree($"""<sequence><action call="Action_SearchTarget(Nearest, 0, true, false)"/><action call="Action_{action}"/><wait/>{CreateIncrementXml("a")}</sequence>""");
        // Without the Move ability the monster cannot walk, but its action state is left alone.
        // The stunned row also replaces that state, first with Stun and then with Idle, so the
        // walk has to be started anew.
        var setMovementEnabled = (bool isEnabled) =>
        {
            _monster.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, isEnabled);
            if (isStunned)
                _monster.ActionStateController.EnterState(isEnabled ? ACTION_STATE.Idle : ACTION_STATE.Stun, [], true);
        };
        // With 1 the monster is immobile before the first step after StartTree, so the walk begins
        // while it is blocked. With 20 it has been under way for 20 steps when it is stopped.
        if (immobileAtStep == 1)
            setMovementEnabled(false);
        _arena.RunSteps(immobileAtStep);
        if (immobileAtStep > 1)
            setMovementEnabled(false);
        _arena.RunSteps(10);
        setMovementEnabled(true);
        Assert.True(_arena.RunStepsUntil(() => GetFields().A == 1, 200));
        // The monster starts at 150000, inside the excluded range, so an action that ends without
        // a walk fails here. Near has to get below x = 9 towards the hero at 5, and GotoFixPoint
        // above 24 towards 25.
        Assert.NotInRange(_monster.GetPosition().x, 90_000, 240_000);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(10)] // aligning starts while the hero cannot move
    public void AiControlledHeroAttacksAfterStun(int immobileSteps)
    {
        const int stunBuffId = 1011;
        TestHit.CreateDummy(_arena, 6.5f, 0.9f);
        _arena.SendCommand(0, new ToggleAIFrame { IsToggle = true });
        _arena.Hero.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, false);
        _arena.RunSteps(immobileSteps);
        // The stun is added before Move is given back, so there is no step in which the hero could
        // act freely. The attack must then begin within 100 steps, although the AI was
        // interrupted.
        BuffControl.TryAddBuff(stunBuffId, 0, 0, _monster, _arena.Hero, false, null);
        _arena.Hero.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, true);
        Assert.True(_arena.RunStepsUntil(_arena.Hero.IsOnFreeSkill, 100));
    }

    [Theory]
    [InlineData(0.75f, 1)] // an obstacle between hero and target
    [InlineData(1.25f, 3)] // the target is inside the obstacle
    public void AiControlledHeroAttacksDespiteObstacle(float z, int depth)
    {
        TestHit.CreateDummy(_arena, 6.5f, 1.15f);
        _arena.Scene.BlockData.SetBlock(new FVector3(6.25f, 0, z), 9, depth, true);
        _arena.SendCommand(0, new ToggleAIFrame { IsToggle = true });
        // A hero who gets stuck at the obstacle uses up the 100 steps, and the message then shows
        // where he stands.
        Assert.True(_arena.RunStepsUntil(_arena.Hero.IsOnFreeSkill, 100), $"{_arena.Hero.GetPosition()}");
    }

    [Fact]
    public void EscapingMonsterWalksAroundWall()
    {
        // The monster starts at x = 15 and faces the hero at 5, so the wall is right behind it and
        // the way back leads into it. The loop renews target, direction and escape until the
        // monster is beyond 170000, which is x = 17 and past the wall.
        _arena.Scene.BlockData.SetBlock(new FVector3(16.25f, 0, 0.25f), 1, 5, true);
        StartTree("""<loop><sequence><action call="Action_SearchTarget(Nearest, 0, true, false)"/><action call="Action_FaceTarget()"/><action call="Action_Escape(700, 700, 30000, Back, XFirst)"/><wait/></sequence></loop>""");
        Assert.True(_arena.RunStepsUntil(() => _monster.GetPosition().x > 170_000, 150), $"{_monster.GetPosition()}");
    }

    /// <summary>The wall is at x = 20, and the path goes around its far end.</summary>
    [Theory]
    [InlineData(0, 0f, 0f)]
    [InlineData(10, 17f, -4f)]
    [InlineData(40, 17f, -4f)]
    [InlineData(60, 15f, 4f)]
    public void DisplacedMonsterStillReachesDestination(int displacedAtStep, float x, float z)
    {
        _arena.Scene.BlockData.SetBlock(new FVector3(20.25f, 0, -1.25f), 3, 15, true);
        StartTree($"""<sequence><action call="Action_GotoFixPoint(250000, 0, -20000, true)"/><wait/>{CreateIncrementXml("a")}</sequence>""");
        // With 0 the monster is not displaced, and the row checks just the detour. In the other
        // rows it is put elsewhere on the near side of the wall, so the way it was following no
        // longer starts where it stands.
        _arena.RunSteps(displacedAtStep);
        if (displacedAtStep > 0)
            _monster.SetPosition(new FVector3(x, 0, z), true);
        Assert.True(_arena.RunStepsUntil(() => GetFields().A == 1, 600), $"{_monster.GetPosition()}");
    }

    [Theory]
    [InlineData(9.95f, 4.95f)] // an obstacle between monster and hero
    [InlineData(10f, -5.45f)] // the last walkable position at the near edge
    public void MonsterHitsHeroAtGridEdgeOrBehindObstacle(float x, float z)
    {
        _arena.Scene.BlockData.SetBlock(new FVector3(11.25f, 0, 4.75f), 5, 3, true);
        _monster.SetAiEnable(true);
        // The condition puts the hero back before each check, so nothing that moves him during a
        // step can add up. The monster has to find a place from which it can hit him exactly
        // there.
        Assert.True(_arena.RunStepsUntil(() =>
        {
            _arena.Hero.SetPosition(new FVector3(x, 0, z), true);
            return _arena.Hero.Attr.HP < _arena.Hero.Attr.GetMaxHp();
        }, 600));
    }

    [Fact]
    public void AiControlledHeroPrefersTargetsWithRemainingHp()
    {
        var nearerMonster = _arena.CreateMonster(BarklingMonsterId, 8);
        _arena.SendCommand(0, new ToggleAIFrame { IsToggle = true });
        _arena.RunSteps(2);
        Assert.Same(nearerMonster, _arena.Hero.Agent!.Target);
        // HP is set to 0 without killing, so the unit remains a possible target. From the hero at
        // x = 5 the distances are 3 and 10. The nearer monster wins while both have HP, the
        // farther one when only it has some, and with both at 0 the distance decides again.
        nearerMonster.Attr.SetHp(0);
        _arena.Hero.Agent.Action_SearchTarget(SearchTargetType.Nearest, 0, true, false);
        Assert.Same(_monster, _arena.Hero.Agent.Target);
        _monster.Attr.SetHp(0);
        _arena.Hero.Agent.Action_SearchTarget(SearchTargetType.Nearest, 0, true, false);
        Assert.Same(nearerMonster, _arena.Hero.Agent.Target);
    }

    [Fact]
    public void AiControlledHeroStandsStillDuringDialogue()
    {
        _arena.SendCommand(0, new ToggleAIFrame { IsToggle = true });
        _arena.RunSteps(10);
        // The two steps let the hero come to a stop before his position is taken. The last check
        // shows that he stood still because of the dialogue and not because he had nothing to do.
        BattleManager.Instance.SetTalk(true);
        _arena.RunSteps(2);
        var position = _arena.Hero.GetPosition();
        _arena.RunSteps(30);
        Assert.Equal(position, _arena.Hero.GetPosition());
        BattleManager.Instance.SetTalk(false);
        Assert.True(_arena.RunStepsUntil(() => _arena.Hero.GetPosition() != position, 20));
    }

    [Fact]
    public void TargetIsKeptUntilForcedSearchOrOutOfSight()
    {
        Agent.Action_SearchTarget(SearchTargetType.EnemyBoss, 0, false, false);
        Assert.Same(_arena.Hero, Agent.Target);
        var nearerMonster = _arena.CreateMonster(BarklingMonsterId, 14);
        // The change of camp makes the new monster an enemy of the barkling. It is 1 away and the
        // hero 10, yet a search keeps the hero as long as its third argument is false. With true
        // it starts from scratch and takes the nearer one.
        nearerMonster.SetCamp(UNIT_CAMP.Hero);
        Agent.Action_SearchTarget(SearchTargetType.Nearest, 0, false, false);
        Assert.Same(_arena.Hero, Agent.Target);
        Agent.Action_SearchTarget(SearchTargetType.Nearest, 0, true, false);
        Assert.Same(nearerMonster, Agent.Target);
        // The two candidates are now 27 and 24 away from the barkling. Even without force the
        // search gives up the old target here, and as it finds no other, Target becomes null.
        nearerMonster.SetPosition(new FVector3(2f, 0, 0), true);
        _monster.SetPosition(new FVector3(29f, 0, 0), true);
        Agent.Action_SearchTarget(SearchTargetType.Nearest, 0, false, false);
        Assert.Null(Agent.Target);
    }

    [Theory]
    [InlineData(1001)]
    [InlineData(1002)]
    [InlineData(1003)]
    [InlineData(1004)]
    [InlineData(1005)]
    [InlineData(1006)]
    [InlineData(1101)]
    public void EverySampleMonsterDamagesStationaryHero(int monsterId)
    {
        _arena.Scene.BlockData.SetBlock(new FVector3(11.75f, 0, 2.25f), 1, 3, true); // a small obstacle
        // The barkling from the constructor has not been given an enabled AI, so the damage has to
        // come from this monster. The hero gets no commands, and the monster must find its way
        // past the obstacle to him.
        _arena.CreateMonster(monsterId, 13, 2, isAiEnabled: true);
        Assert.True(_arena.RunStepsUntil(() => _arena.Hero.Attr.HP < _arena.Hero.Attr.GetMaxHp(), 600));
        Assert.Empty(_arena.Errors);
    }

    [Fact]
    public void AtMostTwoMonstersAttackAtOnce()
    {
        _arena.Scene.BlockData.SetBlock(new FVector3(8f, 0, 0), 3, 9, true);
        // The six monsters start at x = 12 to 14.5, 0.5 apart.
        var monsters = Enumerable.Range(0, 6).Select(i => _arena.CreateMonster(BarklingMonsterId, 12 + i * 0.5f, 0, isAiEnabled: true)).ToList();
        var attackers = new HashSet<BattleMonster>();
        for (int step = 0; step < 900 && _arena.Hero.IsAlive(); step++)
        {
            _arena.RunSteps();
            var casting = monsters.FindAll(monster => monster.IsOnFreeSkill());
            // Checked after each step, because a third attacker might cast for a few steps only.
            Assert.InRange(casting.Count, 0, 2);
            attackers.UnionWith(casting);
        }
        // At least four of the six must have attacked, so a limit that always lets the same two
        // through fails.
        Assert.InRange(attackers.Count, 4, 6);
    }

    [Fact]
    public void MeleeMonsterStandsStillAfterEachAttack()
    {
        _monster.SetPosition(new FVector3(6.5f, 0, 0), true);
        _monster.SetAiEnable(true);
        for (int attack = 0; attack < 5; attack++)
        {
            // The first wait finds the start of an attack and the second its end. The position is
            // taken right then and has to stay the same for 12 steps.
            Assert.True(_arena.RunStepsUntil(_monster.IsOnFreeSkill));
            Assert.True(_arena.RunStepsUntil(() => !_monster.IsOnFreeSkill()));
            var position = _monster.GetPosition();
            _arena.RunSteps(12);
            Assert.Equal(position, _monster.GetPosition());
            // The hero has to survive all five attacks.
            _arena.Hero.Attr.SetHp(int.MaxValue);
        }
    }

    [Fact]
    public void OnlyOneTuskerChargesAtOnce()
    {
        const int tuskerMonsterId = 1004;
        var tuskers = new[] { 9, 10 }.Select(x => _arena.CreateMonster(tuskerMonsterId, x, isAiEnabled: true)).ToList();
        var attackers = new HashSet<BattleMonster>();
        for (int step = 0; step < 1200; step++)
        {
            _arena.RunSteps();
            // HP is refilled in each step so that the hero lives through all 1200, long enough for
            // both tuskers to get their turn.
            _arena.Hero.Attr.SetHp(int.MaxValue);
            var charging = tuskers.FindAll(tusker => tusker.IsOnFreeSkill());
            Assert.InRange(charging.Count, 0, 1);
            attackers.UnionWith(charging);
        }
        Assert.Equal(2, attackers.Count);
    }

    /// <summary>The hero appears in front of the monster and behind it in turn.</summary>
    [Theory]
    [InlineData("puffcap", 1002)]
    [InlineData("moth", 1003)]
    [InlineData("wisp", 1201)]
    public void FrozenMonsterDoesNotTurn(string name, int monsterId)
    {
        const int frozenBuffId = 1013;
        var monster = _arena.CreateMonster(monsterId, 8, isAiEnabled: true);
        _arena.RunSteps(60);
        // The wisp is given the hero to follow, so it too has a reason to turn towards him.
        if (name == "wisp")
            monster.Agent!.FollowTarget = _arena.Hero;
        BuffControl.TryAddBuff(frozenBuffId, 0, 6000, _arena.Hero, monster, false, null);
        _arena.RunSteps();

        // Read one step after the buff was added, so a turn in that very step does not count.
        int faceDirection = monster.GetFaceDirection();
        for (int step = 0; step < 170; step++)
        {
            // The expression step / 50 % 2 is 0 in steps 0 to 49 and 100 to 149 and 1 in the
            // others, so the hero stands right, left, right and left. Whichever way the monster
            // faces, he is behind it for at least 70 steps.
            _arena.Hero.ForceSetPosition(monster.GetPosition() + new FVector3(step / 50 % 2 == 0 ? 2.5f : -2.5f, 0, 0), true);
            _arena.RunSteps();
            // The step is part of the comparison only so that a failure shows when the monster
            // turned.
            Assert.Equal((step, faceDirection), (step, monster.GetFaceDirection()));
        }
        // The hero now stays behind the direction the monster was frozen in. It must turn in the
        // end, otherwise a monster that cannot turn at all would pass the loop above.
        Assert.True(_arena.RunStepsUntil(() =>
        {
            _arena.Hero.ForceSetPosition(monster.GetPosition() - new FVector3(faceDirection * 2.5f, 0, 0), true);
            return monster.GetFaceDirection() != faceDirection;
        }));
    }

    [Theory]
    [InlineData("Action_FaceTarget")]
    [InlineData("Action_OT")]
    public void MonsterCanKeepAimingDuringItsAttack(string action)
    {
        Agent.Target = _arena.Hero;
        _monster.FreeSkillBySkillId(30100, 0, null);
        _arena.RunSteps(2);
        Assert.Equal((true, -1), (_monster.SkillController.IsInSkillAction(), _monster.GetFaceDirection()));
        // The hero changes sides while the skill is running. Two steps later the monster must face
        // +x and still be in the same skill action, so the tree action may turn it but not end the
        // attack.
        _arena.Hero.ForceSetPosition(_monster.GetPosition() + new FVector3(2f, 0, 0), true);
        StartTree($"""<action call="{action}()"/>""");
        _arena.RunSteps(2);
        Assert.Equal((true, 1), (_monster.SkillController.IsInSkillAction(), _monster.GetFaceDirection()));
    }

    [Fact]
    public void MothKeepsFlyingWhileAllHeroesAreDead()
    {
        var moth = _arena.CreateMonster(1003, 15, isAiEnabled: true);
        _arena.RunSteps(60);
        _arena.Hero.ForceKill();
        _arena.RunSteps(60);
        for (int second = 0; second < 9; second++)
        {
            // Each round compares two positions 31 steps apart, so the moth may pause briefly but
            // not hover in one place for a whole round.
            var position = moth.GetPosition();
            _arena.RunSteps(31);
            Assert.NotEqual(position, moth.GetPosition());
        }
    }

    /// <summary>The lamplighter attacks from a distance, whatever the level of her fireflies.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void AiControlledLamplighterUsesFirefliesFromDistance(int level)
    {
        const string heroFile = "Config/Server/Heroes/Lamplighter.json";
        // The constructor has already started a battle, which is cleared before a second arena is
        // built.
        BattleManager.Instance.ClearBattle();
        string text = File.ReadAllText(Path.Combine(ContentPackage.FindContentSourceFolder()!, heroFile));
        // Level 1 leaves the text as it is, and level 3 turns 20201 into 20203. The skill that is
        // cast must have that number.
        _files[heroFile] = text.Replace("20201", $"{20200 + level}");
        var arena = new Arena(new ArenaSetup { Heroes = ["Lamplighter"] });
        TestHit.CreateDummy(arena, 16);
        arena.SendCommand(0, new ToggleAIFrame { IsToggle = true });
        Assert.True(arena.RunStepsUntil(arena.Hero.IsOnFreeSkill, 300));
        // The dummy is at x = 16, so a position below 13 means that she casts from more than 3
        // away.
        Assert.Equal((20200 + level, true), (arena.Hero.SkillController.m_CurFreeSkill!.RealSkillId, arena.Hero.GetPosition().fx < 13));
    }

    [Fact]
    public void DeadHeroHasNoAttackersAfterTheirAttack()
    {
        // The hero counts attackers separately for each attDis value, so the count is read with
        // the value of this monster.
        int attackerType = _monster.UnitData.MonsterData!.attDis;
        _monster.SetPosition(new FVector3(6.5f, 0, 0), true);
        _monster.SetAiEnable(true);
        Assert.True(_arena.RunStepsUntil(() => _arena.Hero.GetAttackerNum(attackerType) == 1));
        // The hero dies while he is still counted as being attacked, and the monster has to give
        // its place back within 200 steps.
        _arena.Hero.ForceKill();
        Assert.True(_arena.RunStepsUntil(() => _arena.Hero.GetAttackerNum(attackerType) == 0, 200));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // can still be hit for a moment before it dies
    public void KilledMonsterIsNoLongerAnAttacker(bool isLying)
    {
        int attackerType = _monster.UnitData.MonsterData!.attDis;
        _monster.SetPosition(new FVector3(6.5f, 0, 0), true);
        _monster.SetAiEnable(true);
        Assert.True(_arena.RunStepsUntil(() => _arena.Hero.GetAttackerNum(attackerType) == 1));
        if (isLying)
            _monster.ActionStateController.EnterState(ACTION_STATE.Lying, [], true);
        _monster.HpEmpty();
        // A lying monster is still alive after HpEmpty, a standing one is not. No step runs in
        // between, so the place must be given back at once in both cases.
        Assert.Equal(isLying, _monster.IsAlive());
        Assert.Equal(0, _arena.Hero.GetAttackerNum(attackerType));
    }

    [Fact]
    public void MonsterStopsAligningWhenTargetDies()
    {
        _monster.UnitData.MonsterData!.isForceLineAttack = true;
        // The monster is 4 away from the hero in z and must attack in line, so it first has to run
        // to his row. The hero is killed during this run.
        _monster.SetPosition(new FVector3(7f, 0, 4), true);
        StartTree("""<sequence><action call="Action_SearchTarget(Nearest, 0, true, false)"/><action call="Action_MonsterUseSkill(0, 0, 0)"/><wait/></sequence>""");
        Assert.True(_arena.RunStepsUntil(() => _monster.GetCurActionStateId() == ACTION_STATE.Run, 20));
        _arena.Hero.ForceKill();
        _arena.RunSteps(2);
        Assert.True(_arena.RunStepsUntil(() => !_monster.IsOnFreeSkill(), 200));
        // Once the skill is over, z must no longer change, or the monster would still be walking
        // to the row of the dead hero.
        int z = _monster.GetPosition().z;
        _arena.RunSteps(5);
        Assert.Equal(z, _monster.GetPosition().z);
    }

    [Fact]
    public void DeadTargetOfFollowedHeroIsNotTakenOver()
    {
        var living = TestHit.CreateDummy(_arena, 20);
        living.SetCamp(UNIT_CAMP.Hero);
        _arena.Hero.Agent!.Target = TestHit.CreateDummy(_arena, 6);
        Agent.FollowTarget = _arena.Hero;
        ((BattleMonster)_arena.Hero.Agent.Target).ForceKill();
        // The followed hero's target is dead by now, so the search has to choose another unit. A
        // null target fails too, because Assert.True does not accept null.
        Agent.Action_SearchTarget(SearchTargetType.Follow, 0, true, false);
        Assert.True(Agent.Target?.IsAlive());
    }

    [Fact]
    public void DeadBossDoesNotCountAsOtherMonster()
    {
        const int WardenMonsterId = 1101;
        var boss = _arena.CreateMonster(WardenMonsterId, 20);
        // The barkling has the id that is passed in and does not count as another monster, so the
        // result depends on the boss alone.
        Assert.True(AgentBlackboard.Instance.IsOtherMonsterAlive(BarklingMonsterId));
        boss.ForceKill();
        _arena.RunSteps(300);
        Assert.True(boss.IsExist()); // the body stays in the room
        Assert.False(AgentBlackboard.Instance.IsOtherMonsterAlive(BarklingMonsterId));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ChosenIdleAnimationPlaysUntilActionEnds(bool isMoving)
    {
        // One row begins while the monster is moving, the other while it stands, and the animation
        // must be the same.
        if (isMoving)
            _monster.Move(new FFactor(0), true, false);
        _arena.RunSteps(2);
        StartTree("""<sequence><action call="Action_KeepStill(640, 640, BattleIdle1)"/><wait/><action call="Action_KeepStill(300, 300, 0)"/><wait/></sequence>""");
        _arena.RunSteps(5);
        Assert.Equal("action_battleIdle1", _monster.AniController!.CurStateAniName);
        // After 18 steps the first pause of 640 is still running. After 28 the second one has
        // begun, which asks for no special animation, so the normal idle must be back.
        _arena.RunSteps(13);
        Assert.Equal("action_battleIdle1", _monster.AniController.CurStateAniName);
        _arena.RunSteps(10);
        Assert.Equal("action_idle", _monster.AniController.CurStateAniName);
    }

    [Fact]
    public void AiControlledHeroUsesSkillSlots()
    {
        var usedSlots = new HashSet<int>();
        _arena.SendCommand(0, new ToggleAIFrame { IsToggle = true });
        // The condition records the slot at each check until the monster is dead, because a slot
        // may be in use for a short time only.
        Assert.True(_arena.RunStepsUntil(() =>
        {
            usedSlots.Add(_arena.Hero.Agent?.CurHeroSkillSlotId ?? -1);
            return _monster.IsDead();
        }));
        Assert.Contains(usedSlots, slot => slot > 0);
    }

    /// <summary>
    /// The argument true makes the action add 1 to the field instead of setting it, so repeated
    /// runs can be counted.
    /// </summary>
    private static string CreateIncrementXml(string field) => $"""<action call="Action_ChangeCustomField({field}, 1, true)"/>""";

    private (int A, int B) GetFields() => (Agent.Condition_GetCustomField("a"), Agent.Condition_GetCustomField("b"));

    private void StartTree(string body)
    {
        // The file is written before the tree is changed, because the name Test stands for
        // Ai/Test.xml. The AI is enabled last, so the first tick already uses the new tree.
        _files["Ai/Test.xml"] = $"<tree>{body}</tree>";
        Agent.Action_ChangeBT("Test");
        _monster.SetAiEnable(true);
    }
}
