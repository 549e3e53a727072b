namespace Frameward.Game.Battle.FrameSync;

public enum FRAMESYNC_MODE
{
    None = 0,
    LocalTest = 1,
    LocalFrameSync = 2,
    ServerFrameSync = 3,
    RecordFrameSync = 4,
    VerifyFrameSync = 5,
}

public enum FRAMESYNC_STATE
{
    None = 0,
    OnStart = 1,
    OnUpdate = 2,
    OnReconnect = 3,
    OnEnd = 4,
}

public enum NET_RECORD_MODE
{
    None = 0,
    PostTime = 1,
    RealTime = 2,
}

public enum RecordPlayType
{
    ClientRecord = 0,
    VerifyServerRecord = 1,
    FeedbackRecord = 2,
    BattleRecord = 3,
}
