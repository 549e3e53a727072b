namespace Frameward.App.Editor;

public partial class BattleEditorView
{
    public partial class SettingsGroup
    {
    }
}

public partial class BattleEditorView
{
    public partial class SkillTiledItem
    {
    }
}

public partial class BattleEditorView
{
    public partial class SkillGroupItem
    {
    }
}

public partial class BattleEditorView
{
    public partial class PassiveSkillGroup
    {
    }
}
