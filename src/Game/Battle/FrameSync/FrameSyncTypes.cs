namespace Frameward.Game.Battle.FrameSync;

public enum FRAMESYNC_MODE
{
    None = 0,
    /// <summary>Used only by tests. Runs the battle locally and ignores the player's commands.</summary>
    LocalTest = 1,
    /// <summary>Used for single-player battles. The client simulates them locally, even if it is connected to a server.</summary>
    LocalFrameSync = 2,
    ServerFrameSync = 3,
    RecordFrameSync = 4,
    VerifyFrameSync = 5,
}

public enum FRAMESYNC_STATE
{
    None = 0,
    /// <summary>Initialized but not yet running. The state changes to OnUpdate immediately afterwards.</summary>
    OnStart = 1,
    OnUpdate = 2,
    /// <summary>Never set. The state does not change during a reconnect.</summary>
    OnReconnect = 3,
    /// <summary>Unused. The state does not change when the battle ends.</summary>
    OnEnd = 4,
}

public enum NET_RECORD_MODE
{
    None = 0,
    PostTime = 1,
    /// <summary>Not implemented. In this mode, the recorded frames are never sent to the server.</summary>
    RealTime = 2,
}

public enum RecordPlayType
{
    ClientRecord = 0,
    /// <summary>A replay file that contains a request to verify a battle.</summary>
    VerifyServerRecord = 1,
    FeedbackRecord = 2,
    BattleRecord = 3,
}
