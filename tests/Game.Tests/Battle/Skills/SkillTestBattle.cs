using Newtonsoft.Json.Linq;

namespace Frameward.Game.Tests.Battle.Skills;

/// <summary>A battle with custom skills and timelines. All skills are at level 1, so the id of a skill is its base id plus 1.</summary>
internal sealed class SkillTestBattle
{
    public const int A = 900100, B = 900200, C = 900300;

    /// <summary>The id of a battle effect in the sample content that damages enemies.</summary>
    public const int DamageEffectId = 20101; // does not start any scripts

    private const int BarklingMonsterId = 1001;

    private readonly MemorySource _files = new();
    private readonly JArray _skillRows = [];
    private Arena? _arena;
    private int _nextSlotId = (int)SKILL_SLOT.TeChang1;

    public SkillTestBattle() => AddTimeline("Plain", 10, 15);

    /// <summary>Creates the battle on first access. All skills must be added before that.</summary>
    public Arena Arena => _arena ??= StartBattle();
    public BattleHero Hero => Arena.Hero;
    public SkillControl SkillController => Hero.SkillController;
    public ACTION_STATE State => Hero.GetCurActionStateId();
    public string CurrentTimelineName => SkillController.GetSkillActionName();

    public SkillTestBattle AddTimeline(string name, int logicFrames, int frames, string elements = "", string header = "") =>
        AddTimelineFile(name, $"{{ name: '{name}', logicTotalFrame: {logicFrames}, totalFrame: {frames}, elementList: [{elements}], {header} }}");

    public SkillTestBattle AddTimelineFile(string name, string text)
    {
        _files[$"Config/SkillAction/{name}.json"] = text;
        return this;
    }

    public SkillTestBattle AddSkill(int initialId, string fields = "", string timeline = "Plain")
    {
        foreach (int level in (int[])[0, 1, 2])
            _skillRows.Add(JObject.Parse($$"""
                { id: {{initialId + level}}, initialId: {{initialId}}, level: {{level}}, skillHotkeyType: 1, preConditions: [1, 2, 3],
                  skillActon: '{{timeline}}', {{fields}} }
                """));
        return this;
    }

    /// <summary>Returns the JSON of an attack box element whose hitbox extends 10 metres in front of the caster.</summary>
    public static string CreateAttackBoxJson(int frame, string fields = "") =>
        $"{{ type: 'AttackBox', attackBoxes: {{ '{frame}': {{ EffectID: {DamageEffectId}, Offset: [5, 1, 0], Size: [10, 20, 4], {fields} }} }} }}";

    /// <summary>Creates an idle monster that has finished spawning.</summary>
    public BattleMonster CreateDummy(float x, float z = 0)
    {
        var dummy = Arena.CreateMonster(BarklingMonsterId, x, z);
        RunUntilAndCountSteps(() => dummy.GetCurActionStateId() == ACTION_STATE.Idle);
        return dummy;
    }

    /// <summary>Creates a slot with a chain of skills for the hero.</summary>
    public BattleComboSkill CreateSlot(params int[] initialIds)
    {
        var hero = Hero;
        var data = new ComboSkillData(_nextSlotId++);
        foreach (int id in initialIds)
            data.AddSkill(new SkillData(id + 1));
        var slot = new BattleComboSkill(hero, data);
        hero.GetAllCombos().Add(slot.SlotId, slot);
        return slot;
    }

    public void PressSlot(BattleComboSkill slot, Action? callback = null) => SkillController.DoComboSkill(slot, 0, callback);

    public void StepToFrame(int frame) => Assert.True(Arena.RunStepsUntil(() => SkillController.m_CurLogicFrame == frame));

    public int RunUntilAndCountSteps(Func<bool> condition)
    {
        int before = Arena.StepCount;
        Assert.True(Arena.RunStepsUntil(condition));
        return Arena.StepCount - before;
    }

    /// <summary>Checks that the hero is idle and can turn, and that no errors were logged.</summary>
    public void AssertIdleWithoutErrors()
    {
        Assert.Equal((ACTION_STATE.Idle, "", true), (State, CurrentTimelineName, Hero.StateController.CanChangeDirection()));
        Assert.Empty(Arena.Errors);
    }

    private Arena StartBattle()
    {
        _files["Config/Json/Skill6sConfig.json"] = _skillRows.ToString();
        var arena = new Arena(new ArenaSetup { Files = _files });
        arena.RunStepsUntil(() => arena.Hero.GetCurActionStateId() == ACTION_STATE.Idle);
        arena.Hero.PandoraController.ClearPandora(); // the scripts of the sample content would react to events
        return arena;
    }
}
