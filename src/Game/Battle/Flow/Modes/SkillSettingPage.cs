namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>The skills that a tester has chosen for a job, in both modes.</summary>
public partial class SkillSettingPage
{
    public int jobId;
    public bool isGroup = true;
    public List<ComboSkillData> tiled = [];
    public List<ComboSkillData> groups = [];
    public string? tiledSingleQte;
    public string? groupSingleQte;
    public List<int> passiveSkills = [];
}

public partial class EditorMonsterPresData
{
}
