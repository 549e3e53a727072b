namespace Frameward.Game.Tests.Battle.Slots;

/// <summary>A battle whose heroes have custom skills with three levels. Each skill takes 24 frames, but the hero can act again after 20.</summary>
internal sealed class SkillSlotTestBattle
{
    public const int A = 910_000, B = 920_000, C = 930_000;

    private readonly MemorySource _files = new();
    private readonly Dictionary<string, string> _rows = [];

    public Arena Arena { get; private set; } = null!;
    public BattleHero Hero => Arena.Hero;

    /// <summary>The name of the timeline that the first hero is playing, or an empty string.</summary>
    public string CurrentTimelineName => Hero.SkillController.GetSkillActionName();

    /// <summary>Adds a skill for the character class with id 1, and a timeline that is named after the skill's base id.</summary>
    public SkillSlotTestBattle AddSkill(int id, string fields = "", string elements = "")
    {
        for (int level = 0; level <= 3; level++)
            AddRows("Skill6s", $$"""
                { "id": {{id + level}}, "initialId": {{id}}, "level": {{level}},
                  "skillType": 1, "skillActon": "{{id}}", "preConditions": [1, 2, 3], {{fields}} }
                """);
        return AddRows("JobSkills", $$"""{ "jobId": 1, "skillId": {{id}}, "skillMaxLv": 3 }""").AddTimeline($"{id}", elements);
    }

    public SkillSlotTestBattle AddTimeline(string name, string elements = "") =>
        AddFile($"Config/SkillAction/{name}.json", $$"""{ "name": "{{name}}", "logicTotalFrame": 20, "totalFrame": 24, "elementList": [{{elements}}] }""");

    /// <summary>Adds rows to a config table of the sample content.</summary>
    public SkillSlotTestBattle AddRows(string table, string rows)
    {
        _rows[table] = _rows.GetValueOrDefault(table) + rows + ",";
        return this;
    }

    public SkillSlotTestBattle AddFile(string path, string text)
    {
        _files[path] = text;
        return this;
    }

    /// <summary>
    /// Starts the battle with one skill chain per slot, beginning with slot 1. The chains contain base skill ids, and all skills are at level 1.
    /// </summary>
    public SkillSlotTestBattle Start(params int[][] skillChains) => Start(1, skillChains);

    public SkillSlotTestBattle Start(int heroes, params int[][] skillChains)
    {
        Arena = new Arena(new ArenaSetup { Files = BuildFiles(), Heroes = [.. Enumerable.Repeat("Blade", heroes)] });
        foreach (var hero in Arena.Scene.GetAllHeros())
        {
            hero.PlayerData!.ComboSkills = [.. skillChains.Select((chain, i) =>
                new ComboSkillData(i + 1) { Skills = [.. chain.Select(id => new SkillData(id == 0 ? 0 : id + 1))] })];
            hero.ResetSkills(true);
            hero.PandoraController.ClearPandora(); // these scripts belong to the replaced skills
        }
        Arena.RunSteps();
        return this;
    }

    /// <summary>Returns the config tables and timelines, for tests that start the battle themselves.</summary>
    public MemorySource BuildFiles()
    {
        foreach (var (table, rows) in _rows)
        {
            string path = $"Config/Json/{table}Config.json", sample = System.IO.File.ReadAllText(Path.Combine(ContentPackage.FindContentSourceFolder()!, path));
            AddFile(path, sample.Insert(sample.IndexOf('[') + 1, rows));
        }
        return _files;
    }

    public BattleComboSkill GetSlot(int slot = 1) => Hero.GetComboSkill(slot)!;

    public void PressSlot(int slot = 1, int angle = 0, int seat = 0) => SendSkillCommand(FREE_SKILL_ACTION.Press, slot, angle, default, seat);
    public void ReleaseSlotButton(int slot = 1) => SendSkillCommand(FREE_SKILL_ACTION.Up, slot, 0, default, 0);
    public void DragSlotButton(int angle, JoyVec joy = default) => SendSkillCommand(FREE_SKILL_ACTION.Drag, 1, angle, joy, 0);

    public void TapSlot(int slot = 1)
    {
        PressSlot(slot);
        ReleaseSlotButton(slot);
    }

    public void StepToFrame(int frame) => Assert.True(Arena.RunStepsUntil(() => Hero.SkillController.m_CurLogicFrame == frame, 60));

    public void FaceLeft()
    {
        Arena.SendCommand(0, new MoveFrame { Degree = -90_000, IsRun = true });
        Arena.RunSteps();
        Arena.SendCommand(0, new MoveStopFrame());
        Arena.RunSteps();
    }

    /// <summary>Records all events of the given types with their names and arguments.</summary>
    public static List<string> RecordEvents(params LOGICEVENT_TYPE[] types)
    {
        var receivedEvents = new List<string>();
        foreach (var type in types)
            LogicEventDispatcher.Instance.AddViewListener(type, (_, args) => receivedEvents.Add($"{type} {string.Join(' ', args.ToArray())}"));
        return receivedEvents;
    }

    private void SendSkillCommand(FREE_SKILL_ACTION action, int slot, int angle, JoyVec joy, int seat) =>
        Arena.SendCommand(seat, new FreeSkillFrame { SkillSlotId = slot, Action = action, Angle = angle, JoyDir = joy });
}
