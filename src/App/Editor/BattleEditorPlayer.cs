namespace Frameward.App.Editor;

public partial class BattleEditorPlayer : Component
{
}

public partial class BattleEditorMonster : Component
{
}
