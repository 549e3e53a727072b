namespace Frameward.Game.Shell.Sdk;

/// <summary>A room without audio: it keeps the switches and answers each request with its event in the next frame.</summary>
public sealed class OfflineVoiceChat : IVoiceChat
{
    public const int Refused = -1, WrongState = -2;

    private Action<string>? _receiver;

    public enum Outcome
    {
        Success,

        /// <summary>The request is accepted, and its event tells of a failure.</summary>
        Failure,

        /// <summary>The request is not accepted, and no event follows.</summary>
        Refusal,
    }

    /// <summary>How the requests from now on end.</summary>
    public Outcome Answer { get; set; }

    /// <summary>Of the last initialisation; null while there is none in force.</summary>
    public (string Key, string Secret)? Credentials { get; private set; }

    public string? Room { get; private set; }
    public bool IsMicrophoneMuted { get; private set; } = true;
    public bool IsSpeakerMuted { get; private set; } = true;
    public uint Volume { get; private set; } = 100;
    public bool ReleasesMicrophone { get; private set; }
    public bool ReportsVoiceActivity { get; private set; }

    public bool OpenBridge() => true;

    public void SetReceiver(Action<string>? receiver) => _receiver = receiver;

    public int Init(string appKey, string appSecret, int region, string extRegionName)
    {
        if (Answer == Outcome.Refusal)
            return Refused;
        if (Answer == Outcome.Failure)
            return Tell(VoiceEvent.InitFailed, error: Refused);
        Credentials = (appKey, appSecret);
        return Tell(VoiceEvent.InitOk);
    }

    public void UnInit() => (Credentials, Room) = (null, null);

    public int JoinRoom(string userId, string roomId, VoiceRole role, bool checkRoomExists)
    {
        if (Credentials == null || Room != null)
            return WrongState;
        if (Answer == Outcome.Refusal)
            return Refused;
        if (Answer == Outcome.Failure)
            return Tell(VoiceEvent.JoinFailed, roomId, userId, Refused);
        Room = roomId;
        Tell(VoiceEvent.Joined, roomId, userId);
        return Tell(VoiceEvent.RecordPermission);
    }

    public int LeaveAllRooms()
    {
        if (Credentials == null)
            return WrongState;
        if (Answer == Outcome.Refusal)
            return Refused;
        Room = null;
        return Tell(VoiceEvent.LeftAll);
    }

    public void MuteMicrophone(bool isMuted)
    {
        IsMicrophoneMuted = isMuted;
        TellInRoom(isMuted ? VoiceEvent.OwnMicOff : VoiceEvent.OwnMicOn);
    }

    public void MuteSpeaker(bool isMuted)
    {
        IsSpeakerMuted = isMuted;
        // Behind a paused game the speaker is muted for a while; that is not the player's choice, to which it must return.
        if (!Application.IsPaused)
            TellInRoom(isMuted ? VoiceEvent.OwnSpeakerOff : VoiceEvent.OwnSpeakerOn);
    }

    public void SetVolume(uint volume) => Volume = volume;

    public void MuteOtherMicrophone(string userId, bool isMuted) => TellInRoom(isMuted ? VoiceEvent.OtherMicOff : VoiceEvent.OtherMicOn, userId);

    public void ListenTo(string userId, bool isListening) => TellInRoom(isListening ? VoiceEvent.ListenOtherOn : VoiceEvent.ListenOtherOff, userId);

    public void ReleaseMicrophoneWhileMuted(bool isReleased) => ReleasesMicrophone = isReleased;

    public void ReportVoiceActivity(bool isReported) => ReportsVoiceActivity = isReported;

    /// <summary>Sends any text as an event, such as what other members would cause.</summary>
    public void Send(string text) => MainLoop.Post(() => _receiver?.Invoke(text));

    private void TellInRoom(VoiceEvent code, string userId = "")
    {
        if (Room != null)
            Tell(code, Room, userId);
    }

    private int Tell(VoiceEvent code, string roomId = "", string param = "", int error = 0)
    {
        Send(FormattableString.Invariant($"{(int)code},{error},{roomId},{param}"));
        return 0;
    }
}
