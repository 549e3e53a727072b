namespace Frameward.Game.Battle.States;

public partial class AirActionState : ActorActionState
{
    public bool CanMove => true;
    public FFactor GetJumpSpeed() => FFactor.zero;
}

public partial struct AirStateParam
{
    public AIR_DIR_STATE m_DirEnable;
    public AIR_MOVEABLE m_MoveEnable;
    public int yForce; // thousandths of a world unit a second, like the next two
    public int xForce;
    public int customMoveSpeed; // 0 for none
    public string? topAniName;
    public string? downAniName;
    public string? lowAniName;
    public string? upAniName;
    public bool isCustomUp;
    public bool isCustomDown;
    public bool isCustomTop;
    public bool isCustomLow;
}

public enum AIR_DIR_STATE
{
    Disable = 0,
    Enable = 1,
}

public enum AIR_MOVEABLE
{
    Disable = 0,
    Enable = 1,
}

public enum AirPhase
{
    None = 0,
    Up = 1,
    Top = 2,
    Down = 3,
}
