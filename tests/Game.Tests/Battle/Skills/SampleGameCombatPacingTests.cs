namespace Frameward.Game.Tests.Battle.Skills;

/// <summary>Tests the pacing of fights in the sample game.</summary>
public sealed class SampleGameCombatPacingTests
{
    [Theory]
    [InlineData("Blade", 10101, 1)]
    [InlineData("Blade", 10101, 5)]
    [InlineData("Lamplighter", 20101, 3)]
    public void RepeatedAttackPressesCastFullCombo(string hero, int first, int stepsBetweenPresses)
    {
        var arena = new Arena(new ArenaSetup { Heroes = [hero] });
        arena.RunSteps(30);
        var cast = new List<int>();
        for (int step = 0; step < 200 && cast.Count < 4; step++)
        {
            if (step % stepsBetweenPresses == 0)
                arena.SendCommand(0, new FreeSkillFrame { SkillSlotId = 0, Action = FREE_SKILL_ACTION.Press });
            arena.RunSteps();
            if (arena.Hero.SkillController.m_CurFreeSkill is { } skill && skill.SkillId != cast.LastOrDefault())
                cast.Add(skill.SkillId);
        }
        Assert.Equal([first, first + 10, first + 20, first], cast);
    }

    [Fact]
    public void MonsterSkillsDoNotHitWithinFirst400Ms()
    {
        var arena = new Arena();
        foreach (int kind in (int[])[1001, 1002, 1003, 1004, 1005, 1006, 1101])
        {
            var config = DataManager.GetContainer<MonstersConfig>().GetData(kind)!;
            foreach (int skillId in (int[])[config.attackSkillID, .. config.skillIDs ?? []])
            {
                var monster = arena.CreateMonster(kind, arena.Hero.GetPosition().fx + 1.2f, arena.Hero.GetPosition().fz);
                arena.RunStepsUntil(() => monster.GetCurActionStateId() == ACTION_STATE.Idle);
                int hits = 0;
                monster.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHitLua, (_, _) => hits++);
                monster.FreeSkillBySkillId(skillId, 0, null);
                arena.RunSteps(400 / Arena.StepMs);
                Assert.Equal((skillId, true, 0), (skillId, monster.IsOnFreeSkill(), hits));
                monster.ForceKill();
            }
        }
    }
}
