using Newtonsoft.Json.Linq;

namespace Frameward.Game.Tests.Battle.Skills;

/// <summary>An arena with skills and timelines of the test's own. Skill n has the id n + 1, and can be cast standing.</summary>
internal sealed class Stage
{
    public const int A = 900100, B = 900200, C = 900300;

    /// <summary>A battle effect of the sample that hurts enemies.</summary>
    public const int Blow = 20101; // a plain one that opens no script

    private const int Barkling = 1001;

    private readonly MemorySource _files = new();
    private readonly JArray _rows = [];
    private Arena? _arena;
    private int _slots = (int)SKILL_SLOT.TeChang1;

    public Stage() => Timeline("Plain", 10, 15);

    /// <summary>Begins with the first use; skills are declared before.</summary>
    public Arena Arena => _arena ??= Begin();
    public BattleHero Hero => Arena.Hero;
    public SkillControl Player => Hero.SkillController;
    public ACTION_STATE State => Hero.GetCurActionStateId();
    public string Playing => Player.GetSkillActionName();

    public Stage Timeline(string name, int logicFrames, int frames, string elements = "", string header = "") =>
        File(name, $"{{ name: '{name}', logicTotalFrame: {logicFrames}, totalFrame: {frames}, elementList: [{elements}], {header} }}");

    public Stage File(string name, string text)
    {
        _files[$"Config/SkillAction/{name}.json"] = text;
        return this;
    }

    public Stage Skill(int initialId, string fields = "", string timeline = "Plain")
    {
        foreach (int level in (int[])[0, 1, 2])
            _rows.Add(JObject.Parse($$"""
                { id: {{initialId + level}}, initialId: {{initialId}}, level: {{level}}, skillHotkeyType: 1, preConditions: [1, 2, 3],
                  skillActon: '{{timeline}}', {{fields}} }
                """));
        return this;
    }

    /// <summary>An attack box that reaches from 0 to 10 ahead.</summary>
    public static string Box(int frame, string fields = "") =>
        $"{{ type: 'AttackBox', attackBoxes: {{ '{frame}': {{ EffectID: {Blow}, Offset: [5, 1, 0], Size: [10, 20, 4], {fields} }} }} }}";

    /// <summary>A monster that has been born, and stands still.</summary>
    public BattleMonster Dummy(float x, float z = 0)
    {
        var dummy = Arena.Monster(Barkling, x, z);
        StepsUntil(() => dummy.GetCurActionStateId() == ACTION_STATE.Idle);
        return dummy;
    }

    /// <summary>A new button of the hero with a chain of skills.</summary>
    public BattleComboSkill Slot(params int[] initialIds)
    {
        var hero = Hero;
        var data = new ComboSkillData(_slots++);
        foreach (int id in initialIds)
            data.AddSkill(new SkillData(id + 1));
        var slot = new BattleComboSkill(hero, data);
        hero.GetAllCombos().Add(slot.SlotId, slot);
        return slot;
    }

    public void Press(BattleComboSkill slot, Action? callback = null) => Player.DoComboSkill(slot, 0, callback);

    public void StepToFrame(int frame) => Assert.True(Arena.StepsUntil(() => Player.m_CurLogicFrame == frame));

    public int StepsUntil(Func<bool> holds)
    {
        int before = Arena.StepsRun;
        Assert.True(Arena.StepsUntil(holds));
        return Arena.StepsRun - before;
    }

    /// <summary>The hero stands, is free to turn, and nothing went wrong.</summary>
    public void AssertAtRest()
    {
        Assert.Equal((ACTION_STATE.Idle, "", true), (State, Playing, Hero.StateController.CanChangeDirection()));
        Assert.Empty(Arena.Errors);
    }

    private Arena Begin()
    {
        _files["Config/Json/Skill6sConfig.json"] = _rows.ToString();
        var arena = new Arena(new ArenaSetup { Files = _files });
        arena.StepsUntil(() => arena.Hero.GetCurActionStateId() == ACTION_STATE.Idle);
        arena.Hero.PandoraController.ClearPandora(); // the sample's scripts would listen in
        return arena;
    }
}
