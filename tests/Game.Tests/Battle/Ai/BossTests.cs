using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Tests.Battle.Ai;

/// <summary>Tests that a hero who attacks without a pause cannot keep a boss from acting.</summary>
public class BossTests
{
    private const int OldCapId = 1401, CaptainId = 1402, WardenId = 1101, RoarSkillId = 31400;

    private readonly Arena _arena = new(new ArenaSetup { Heroes = ["Blade"] });

    private BattleHero Hero => _arena.Hero;

    [Theory]
    [InlineData(OldCapId)]
    [InlineData(CaptainId)]
    public void BossHitsHeroWhoAttacksWithoutPause(int bossId)
    {
        var boss = _arena.CreateMonster(bossId, 6.5f, isAiEnabled: true);
        int hitsTaken = 0;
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
        TestHit.SetMaxAndCurrentHp(Hero, 10_000_000);
        Hero.ForceSetPosition(new FVector3(29 - distance, 0, z), true);
        int casts = 0;
        boss.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaFreeSkill, (_, _) => casts++);
        _arena.RunSteps(1500);
        Assert.InRange(casts, 9, 20);
    }

    [Theory]
    [InlineData(16)]
    [InlineData(20)]
    [InlineData(24)]
    public void HeroCannotKeepWardenFromHisSecondPhase(float x)
    {
        var boss = _arena.CreateMonster(WardenId, x, isAiEnabled: true);
        _arena.RunSteps(60);
        boss.Agent!.Action_SetCustomField("roused", 1);
        bool hasRoared = false;
        for (int step = 0; step < 600 && !hasRoared; step++)
        {
            AttackAndRun(boss);
            hasRoared = boss.SkillController.m_CurFreeSkill?.RealSkillId == RoarSkillId;
        }
        Assert.True(hasRoared);
        Assert.Empty(_arena.Errors);
    }

    /// <summary>Lets the hero attack the boss from the right side, where the gate is, as soon as he can act. Neither of them dies.</summary>
    private void AttackAndRun(BattleMonster boss)
    {
        Hero.ForceSetPosition(boss.GetPosition() + new FVector3(1.7f, 0, 0), true);
        Hero.LookTarget(boss.GetPosition());
        Hero.FreeSkillBySlotId((int)SKILL_SLOT.Normal, 0, null);
        _arena.RunSteps();
        Hero.Attr.SetHp(Hero.Attr.GetMaxHp());
        boss.Attr.SetHp(boss.Attr.GetMaxHp());
    }
}
