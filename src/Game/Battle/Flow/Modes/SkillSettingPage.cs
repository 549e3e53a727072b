namespace Frameward.Game.Battle.Flow.Modes;

public partial class SkillSettingPage
{
}

public partial class EditorMonsterPresData
{
}
