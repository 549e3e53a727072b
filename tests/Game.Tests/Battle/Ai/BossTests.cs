/*
 * Lets bosses and other monsters fight in an arena with the hero Blade and checks that they keep
 * attacking, change phase, play dead and get up whatever he does. Each test creates its monster,
 * drives the battle step by step and judges it by counted events, skill ids, action states and
 * positions. AttackAndRun is the shared step for tests with a hero who attacks all the time. It
 * refills the HP of both sides, so those tests cannot use HP as a sign of a hit.
 */
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Tests.Battle.Ai;

/// <summary>Tests how bosses and other monsters fight against a hero who attacks or follows them without a pause.</summary>
public class BossTests
{
    private const int PuffcapId = 1002, MothId = 1003, LessonPuffcapId = 1007;
    private const int OldCapId = 1401, CaptainId = 1402, WardenId = 1101, ElderId = 1006, RoarSkillId = 31400, SteadfastBuffId = 1072;

    private readonly Arena _arena;

    public BossTests()
    {
        new SceneObject("Application").Add<TestScriptHost>();
        _arena = new Arena(new ArenaSetup { Heroes = ["Blade"] });
    }

    private BattleHero Hero => _arena.Hero;

    [Theory]
    [InlineData(OldCapId)]
    [InlineData(CaptainId)]
    public void BossHitsHeroWhoAttacksWithoutPause(int bossId)
    {
        var boss = _arena.CreateMonster(bossId, 6.5f, isAiEnabled: true);
        int hitsTaken = 0;
        // Hits are counted by event because AttackAndRun restores the HP after each step. The
        // upper limit also catches a boss that hits the hero without a pause.
        Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHurted, (_, _) => hitsTaken++);
        for (int step = 0; step < 600; step++)
            AttackAndRun(boss);
        Assert.InRange(hitsTaken, 3, 20);
        Assert.Empty(_arena.Errors);
    }

    /// <summary>The boss stands at the end of the room, and the hero in front of it.</summary>
    [Theory]
    [InlineData(1.8f, 0)]
    [InlineData(2.2f, 1)]
    public void CorneredOldCapKeepsAttacking(float distance, float z)
    {
        var boss = _arena.CreateMonster(OldCapId, 29, isAiEnabled: true);
        // The hero is never healed here, so he needs enough HP for 1500 steps.
        TestHit.SetMaxAndCurrentHp(Hero, 10_000_000);
        Hero.ForceSetPosition(new FVector3(29 - distance, 0, z), true);
        int casts = 0;
        // Counts the skills the boss starts. At least 9 in 1500 steps means that it does not get
        // stuck between the hero and the end of the room.
        boss.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaFreeSkill, (_, _) => casts++);
        _arena.RunSteps(1500);
        Assert.InRange(casts, 9, 20);
    }

    /// <summary>The hero runs after a monster that tries to keep its distance.</summary>
    [Theory]
    [InlineData(PuffcapId)]
    [InlineData(LessonPuffcapId)]
    [InlineData(MothId)]
    [InlineData(OldCapId)]
    public void MonsterDoesNotTurnForSingleStep(int monsterId)
    {
        const int steps = 3000;
        var monster = _arena.CreateMonster(monsterId, 8, isAiEnabled: true);
        TestHit.SetMaxAndCurrentHp(Hero, 100_000_000);
        var directions = new List<int>();
        for (int step = 0; step < steps; step++)
        {
            // The hero always runs towards the side where the monster is, so he changes direction
            // whenever he has passed it.
            Hero.Move(new FFactor(monster.GetPosition().x < Hero.GetPosition().x ? -90 : 90, 1), true, false);
            _arena.RunSteps();
            directions.Add(monster.GetFaceDirection());
        }
        // Finds a direction that lasted for one step only: 1, -1, 1 fails, while 1, -1, -1 is a
        // normal turn. The range starts at 2 because each check looks two steps back.
        Assert.DoesNotContain(Enumerable.Range(2, steps - 2), i => directions[i - 1] != directions[i] && directions[i - 1] != directions[i - 2]);
    }

    [Theory]
    [InlineData(16)]
    [InlineData(20)]
    [InlineData(24)]
    public void HeroCannotKeepWardenFromHisSecondPhase(float x)
    {
        var boss = _arena.CreateMonster(WardenId, x, isAiEnabled: true);
        _arena.RunSteps(60);
        // AttackAndRun keeps the boss at full HP, so the second phase is started through this
        // field.
        boss.Agent!.Action_SetCustomField("roused", 1);
        bool hasRoared = false;
        for (int step = 0; step < 600 && !hasRoared; step++)
        {
            AttackAndRun(boss);
            // Checked after each step, as the roar is the current skill for a limited time only.
            hasRoared = boss.SkillController.m_CurFreeSkill?.RealSkillId == RoarSkillId;
        }
        Assert.True(hasRoared);
        Assert.Empty(_arena.Errors);
    }

    /// <summary>The barkling elder collapses at 15 % of its HP, whatever it is doing, and then gets up again.</summary>
    [Theory]
    [InlineData("stands", false, false)]
    [InlineData("stands", true, false)]
    [InlineData("walks", false, false)]
    [InlineData("walks", true, false)]
    [InlineData("casts", true, false)]
    [InlineData("fights", false, true)]
    public void ElderAlwaysPlaysDead(string action, bool isSteadfast, bool isHitRepeatedly)
    {
        const int slamSkillId = 30600;
        // The elder starts far away if it is to walk and near the hero otherwise. Without AI it
        // just stands.
        var elder = _arena.CreateMonster(ElderId, action == "walks" ? 15 : 7, isAiEnabled: action != "stands");
        TestHit.SetMaxAndCurrentHp(Hero, 10_000_000);
        if (isSteadfast)
            BuffControl.TryAddBuff(SteadfastBuffId, 0, 0, elder, elder, false, null);
        _arena.RunStepsUntil(() => elder.GetCurActionStateId() == (action == "walks" ? ACTION_STATE.Run : ACTION_STATE.Idle));
        if (action == "casts")
            elder.FreeSkillBySkillId(slamSkillId, 0, null);
        int casts = 0;
        _arena.RunSteps(5);
        // The listener is added after the slam has been started, so casts counts only what the
        // elder begins later. It must stay 0 until the elder gets up.
        elder.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaFreeSkill, (_, _) => casts++);
        // The hit is as strong as the elder's whole HP, and still the elder must collapse instead
        // of dying.
        new TestHit(elder.Attr.GetMaxHp()).Apply(Hero, elder);

        var hit = new TestHit(1, (BATTLE_EFFECT_ATTR_TYPE.HardValue, 430));
        // With repeated hits, steps 0, 6 and so on up to 54 give ten more hits during the
        // collapse.
        for (int step = 0; step < 55; step++)
        {
            if (isHitRepeatedly && step % 6 == 0)
                hit.Apply(Hero, elder);
            _arena.RunSteps();
        }
        // A limit of 0 means that the elder must be lying already. Repeated hits may delay this by
        // up to 15 steps.
        Assert.True(_arena.RunStepsUntil(() => PandoraSystem.IsInLyingFakeDead(elder.EntityIndex), isHitRepeatedly ? 15 : 0));
        var place = elder.GetPosition();
        _arena.RunSteps(40);
        // For 40 steps the elder must neither cast, get up nor be moved.
        Assert.Equal((0, true, place), (casts, PandoraSystem.IsInLyingFakeDead(elder.EntityIndex), elder.GetPosition()));

        Assert.True(_arena.RunStepsUntil(() => elder.GetCurActionStateId() == ACTION_STATE.Idle, 60));
        Assert.Equal((true, true), (elder.StateController.CanMove(), elder.StateController.CanAttack()));
        // An elder without AI never casts, so the wait has to fail for it. The others must attack
        // again within 400 steps.
        Assert.Equal(action != "stands", _arena.RunStepsUntil(() => casts > 0, 400));
        Assert.Empty(_arena.Errors);
    }

    /// <summary>The elder must get up after it has played dead, even if it was already lying on the ground and the hero does not stop hitting it.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData(104)] // the elder is still in the air when it should get up
    public void ElderGetsUpWhileBeingHit(int? launchStep)
    {
        var elder = _arena.CreateMonster(ElderId, 7);
        _arena.RunStepsUntil(() => elder.GetCurActionStateId() == ACTION_STATE.Idle);
        // The launch brings the elder to the ground first, so the strong hit below finds it lying
        // already.
        TestHit.CreateLaunchHit(1, 9000).Apply(Hero, elder);
        Assert.True(_arena.RunStepsUntil(() => elder.GetCurActionStateId() == ACTION_STATE.Lying));
        new TestHit(elder.Attr.GetMaxHp()).Apply(Hero, elder);

        var hit = new TestHit(elder.Attr.GetMaxHp() / 50, (BATTLE_EFFECT_ATTR_TYPE.HardValue, 430));
        int step = 0;
        Assert.True(_arena.RunStepsUntil(() =>
        {
            // The counter starts at 1, and a launchStep of null equals no step, so that row has no
            // second launch. In the other row step 104 launches the elder, and the regular hits
            // pause while it is in the air.
            if (++step == launchStep)
                TestHit.CreateLaunchHit(1, 9000).Apply(Hero, elder);
            else if (step % 6 == 0 && !elder.IsAboveBirthY())
                hit.Apply(Hero, elder);
            return elder.GetCurActionStateId() == ACTION_STATE.Idle;
        }, 250));
    }

    /// <summary>Lets the hero attack the boss from the right side, where the gate is, as soon as he can act. Neither of them dies.</summary>
    private void AttackAndRun(BattleMonster boss)
    {
        // The hero is put back to the same side in each step, so neither a push nor a move of the
        // boss gives it room.
        Hero.ForceSetPosition(boss.GetPosition() + new FVector3(1.7f, 0, 0), true);
        Hero.LookTarget(boss.GetPosition());
        Hero.FreeSkillBySlotId((int)SKILL_SLOT.Normal, 0, null);
        _arena.RunSteps();
        // Refilled after the step, so damage never adds up over several steps.
        Hero.Attr.SetHp(Hero.Attr.GetMaxHp());
        boss.Attr.SetHp(boss.Attr.GetMaxHp());
    }
}
