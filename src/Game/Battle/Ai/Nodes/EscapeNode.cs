namespace Frameward.Game.Battle.Ai.Nodes;

public partial class EscapeNode : ActionNodeState
{
}

public enum EscapeDir
{
    Forward = 0,
    Back = 1,
    Top = 3,
    Bottom = 4,
    TopForward = 5,
    BottomForward = 6,
    TopBack = 7,
    BottomBack = 8,
    Random = 9,
}

public enum MoveType
{
    Random = 0,
    ZFirst = 1,
    XFirst = 2,
    XZFirst = 3,
}
