namespace Frameward.Game.Tests.Battle.Slots;

/// <summary>An arena whose heroes have skills of the test's own: three levels each, timelines of 20 logic frames and 24 in all.</summary>
internal sealed class SlotRoom
{
    public const int A = 910_000, B = 920_000, C = 930_000;

    private readonly MemorySource _files = new();
    private readonly Dictionary<string, string> _rows = [];

    public Arena Arena { get; private set; } = null!;
    public BattleHero Hero => Arena.Hero;

    /// <summary>The timeline that the first hero plays; empty for none.</summary>
    public string Playing => Hero.SkillController.GetSkillActionName();

    /// <summary>A skill of the first job; its timeline is named like its initial id.</summary>
    public SlotRoom Skill(int id, string fields = "", string elements = "")
    {
        for (int level = 0; level <= 3; level++)
            Row("Skill6s", $$"""
                { "id": {{id + level}}, "initialId": {{id}}, "level": {{level}},
                  "skillType": 1, "skillActon": "{{id}}", "preConditions": [1, 2, 3], {{fields}} }
                """);
        return Row("JobSkills", $$"""{ "jobId": 1, "skillId": {{id}}, "skillMaxLv": 3 }""").Timeline($"{id}", elements);
    }

    public SlotRoom Timeline(string name, string elements = "") =>
        File($"Config/SkillAction/{name}.json", $$"""{ "name": "{{name}}", "logicTotalFrame": 20, "totalFrame": 24, "elementList": [{{elements}}] }""");

    /// <summary>Adds rows to a table of the sample.</summary>
    public SlotRoom Row(string table, string rows)
    {
        _rows[table] = _rows.GetValueOrDefault(table) + rows + ",";
        return this;
    }

    public SlotRoom File(string path, string text)
    {
        _files[path] = text;
        return this;
    }

    /// <summary>Begins the battle. Each chain of initial ids goes on a slot, from slot 1 on, at level 1.</summary>
    public SlotRoom Start(params int[][] chains) => Start(1, chains);

    public SlotRoom Start(int heroes, params int[][] chains)
    {
        Arena = new Arena(new ArenaSetup { Files = Files(), Heroes = [.. Enumerable.Repeat("Blade", heroes)] });
        foreach (var hero in Arena.Scene.GetAllHeros())
        {
            hero.PlayerData!.ComboSkills = [.. chains.Select((chain, i) =>
                new ComboSkillData(i + 1) { Skills = [.. chain.Select(id => new SkillData(id == 0 ? 0 : id + 1))] })];
            hero.ResetSkills(true);
            hero.PandoraController.ClearPandora(); // they belong to the skills that were replaced
        }
        Arena.Steps();
        return this;
    }

    /// <summary>The tables and timelines, for a test that begins its battle itself.</summary>
    public MemorySource Files()
    {
        foreach (var (table, rows) in _rows)
        {
            string path = $"Config/Json/{table}Config.json", sample = System.IO.File.ReadAllText(Path.Combine(ContentPackage.FindSources()!, path));
            File(path, sample.Insert(sample.IndexOf('[') + 1, rows));
        }
        return _files;
    }

    public BattleComboSkill Slot(int slot = 1) => Hero.GetComboSkill(slot)!;

    public void Press(int slot = 1, int angle = 0, int seat = 0) => Send(FREE_SKILL_ACTION.Press, slot, angle, default, seat);
    public void Release(int slot = 1) => Send(FREE_SKILL_ACTION.Up, slot, 0, default, 0);
    public void Drag(int angle, JoyVec joy = default) => Send(FREE_SKILL_ACTION.Drag, 1, angle, joy, 0);

    public void Tap(int slot = 1)
    {
        Press(slot);
        Release(slot);
    }

    public void StepToFrame(int frame) => Assert.True(Arena.StepsUntil(() => Hero.SkillController.m_CurLogicFrame == frame, 60));

    public void FaceLeft()
    {
        Arena.Command(0, new MoveFrame { Degree = -90_000, IsRun = true });
        Arena.Steps();
        Arena.Command(0, new MoveStopFrame());
        Arena.Steps();
    }

    /// <summary>Takes down the events of these types, each as its name and arguments.</summary>
    public static List<string> Hear(params LOGICEVENT_TYPE[] types)
    {
        var heard = new List<string>();
        foreach (var type in types)
            LogicEventDispatcher.Instance.AddObserver(type, (_, args) => heard.Add($"{type} {string.Join(' ', args.ToArray())}"));
        return heard;
    }

    private void Send(FREE_SKILL_ACTION action, int slot, int angle, JoyVec joy, int seat) =>
        Arena.Command(seat, new FreeSkillFrame { SkillSlotId = slot, Action = action, Angle = angle, JoyDir = joy });
}
