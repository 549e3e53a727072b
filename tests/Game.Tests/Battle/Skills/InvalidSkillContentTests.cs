namespace Frameward.Game.Tests.Battle.Skills;

/// <summary>Content errors may end a cast, but must not break the battle.</summary>
public sealed class InvalidSkillContentTests
{
    public static TheoryData<SkillActionElementType> TimelineElementTypes => new(Enum.GetValues<SkillActionElementType>());

    [Theory]
    [InlineData("{ type: 'Buff', effectID: 777 }")]
    [InlineData("{ type: 'AttackBox', attackBoxes: { '0': { EffectID: 777, Size: [99, 99, 99] } } }", 3)] // reported when loading, when checking the box and for the hit
    [InlineData("{ type: 'Trajectory', hurtEffectID: 777, flySpeed: 9, flyMaxDist: 9, time: 300, attackBox: { Size: [9, 9, 9] } }")]
    [InlineData("{ type: 'Summon', data: { '0': { entityType: 'SkillFreeMonster', skillJson: 'None', isDeadByTime: true, aliveTime: 99 } } }")]
    [InlineData("{ type: 'Pandora', pandoraId: 777 }")]
    public void MissingContentIsLoggedAndCastEnds(string element, int expectedErrors = 1) => Assert.Equal(expectedErrors, CastAndGetErrors(element).Count);

    [Theory]
    [MemberData(nameof(TimelineElementTypes))]
    public void CastEndsDespiteInvalidTimelineElement(SkillActionElementType elementType)
    {
        var errors = CastAndGetErrors(
            $"{{ type: '{elementType}', endFrame: 3 }}, {{ type: '{elementType}', startFrame: -9, endFrame: 99999 }}, {{ type: '{elementType}', startFrame: 4, endFrame: 1 }}");
        Assert.True(errors.Distinct().Count() <= 1, string.Join(" | ", errors));
    }

    [Theory]
    [InlineData("Blade")]
    [InlineData("Lamplighter")]
    public void SkillWithUnknownIdOnlyDisablesItsButton(string heroName)
    {
        var arena = new Arena(new ArenaSetup { Heroes = [heroName], ModifyBattleInfo = info => info.PlayerList[0].Combos[2].SkillIds[0] = 777 });
        var castSlots = new HashSet<int>();
        for (int step = 0; step < 300; step++)
        {
            // Press the button while the hero is idle, and in each phase of the other skills. The client checks its own presses before it sends them.
            BattleManager.Instance.FreeSkill(SKILL_SLOT.Slot2, step % 2 == 0 ? InputStatus.Down : InputStatus.Up, 0);
            arena.SendCommand(0, new FreeSkillFrame { SkillSlotId = 2 });
            arena.SendCommand(0, new FreeSkillFrame { SkillSlotId = step / 60 });
            arena.RunSteps();
            castSlots.Add(arena.Hero.SkillController.CurFreeComboSkill?.SlotId ?? 0);
        }
        Assert.Equal([0, 1, 3, 4], castSlots.Order());

        arena.CreateMonster(1001, 8);
        arena.Hero.SetAIToggle(true);
        arena.RunSteps(300);
        Assert.All(arena.Errors, error => Assert.Equal("No Skill Config Found: 777", error));
    }

    private static List<string> CastAndGetErrors(string elements)
    {
        var stage = new SkillTestBattle().AddTimeline("T", 5, 6, elements).AddSkill(SkillTestBattle.A, timeline: "T");
        var slot = stage.CreateSlot(SkillTestBattle.A);
        stage.CreateDummy(7);
        stage.PressSlot(slot);
        stage.Arena.RunSteps(60);
        Assert.Equal((ACTION_STATE.Idle, true), (stage.State, stage.Hero.StateController.CanMove()));
        return stage.Arena.Errors;
    }
}
