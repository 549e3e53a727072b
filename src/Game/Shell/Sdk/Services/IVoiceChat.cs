namespace Frameward.Game.Shell.Sdk;

/// <summary>The interface to a voice chat SDK. Methods return 0 if the request was accepted. The outcome is reported later by an event.</summary>
public interface IVoiceChat
{
    /// <summary>Connects to the platform-specific part of the SDK. Returns false if there is none.</summary>
    bool ConnectToNativeSdk();

    /// <summary>Sets the callback for events. It is called on the main thread with a string in the format "code,errorCode,channelId,param".</summary>
    void SetEventCallback(Action<string>? receiver);

    int Init(string appKey, string appSecret, int region, string extRegionName);

    void Shutdown();

    /// <summary>Joins a room. Only one room can be joined at a time.</summary>
    int JoinRoom(string userId, string roomId, VoiceRole role, bool checkRoomExists);

    int LeaveAllRooms();

    void SetMicrophoneMuted(bool isMuted);

    void SetSpeakerMuted(bool isMuted);

    void SetVolume(uint volume);

    void SetMemberMicrophoneMuted(string userId, bool isMuted);

    void SetMemberAudioEnabled(string userId, bool isListening);

    void SetReleaseMicrophoneOnMute(bool isReleased);

    void SetVoiceActivityReporting(bool isReported);
}

public enum VoiceRole
{
    FreeTalker = 1,
}

/// <summary>The events that the game handles. Scripts receive the numeric values.</summary>
public enum VoiceEvent
{
    InitOk = 0,
    InitFailed = 1,
    Joined = 2,
    JoinFailed = 3,
    LeftOne = 4,
    LeftAll = 5,
    Reconnecting = 10,
    Reconnected = 11,
    RecordPermission = 12,
    OtherMicOn = 16,
    OtherMicOff = 17,
    OtherSpeakerOn = 18,
    OtherSpeakerOff = 19,
    OtherVoiceOn = 20,
    OtherVoiceOff = 21,
    ListenOtherOn = 27,
    ListenOtherOff = 28,
    LocalMicOn = 29,
    LocalMicOff = 30,
    LocalSpeakerOn = 31,
    LocalSpeakerOff = 32,
}
