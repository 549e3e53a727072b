namespace Frameward.App.Editor;

public partial class BattleEditorView : Component
{
}

public enum BattleEditorPauseType
{
    Frame = 0,
    Attack = 1,
}
