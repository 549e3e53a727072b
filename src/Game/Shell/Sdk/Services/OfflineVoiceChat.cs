namespace Frameward.Game.Shell.Sdk;

/// <summary>Simulates the voice chat service without audio, for development and tests. Events are sent in the next frame.</summary>
public sealed class OfflineVoiceChat : IVoiceChat
{
    public const int RejectedCode = -1, WrongStateCode = -2;

    private Action<string>? _eventCallback;

    public enum Outcome
    {
        Success,

        /// <summary>The request is accepted, but an event then reports that it has failed.</summary>
        Failure,

        /// <summary>The request is refused immediately, and no event is sent.</summary>
        Refusal,
    }

    /// <summary>The result of all subsequent requests.</summary>
    public Outcome SimulatedOutcome { get; set; }

    /// <summary>The credentials of the last successful initialisation, or null if the service is not initialised.</summary>
    public (string Key, string Secret)? Credentials { get; private set; }

    public string? Room { get; private set; }
    public bool IsMicrophoneMuted { get; private set; } = true;
    public bool IsSpeakerMuted { get; private set; } = true;
    public uint Volume { get; private set; } = 100;
    public bool ReleasesMicrophoneOnMute { get; private set; }
    public bool IsVoiceActivityReportingEnabled { get; private set; }

    public bool ConnectToNativeSdk() => true;

    public void SetEventCallback(Action<string>? receiver) => _eventCallback = receiver;

    public int Init(string appKey, string appSecret, int region, string extRegionName)
    {
        if (SimulatedOutcome == Outcome.Refusal)
            return RejectedCode;
        if (SimulatedOutcome == Outcome.Failure)
            return SendEvent(VoiceEvent.InitFailed, error: RejectedCode);
        Credentials = (appKey, appSecret);
        return SendEvent(VoiceEvent.InitOk);
    }

    public void Shutdown() => (Credentials, Room) = (null, null);

    public int JoinRoom(string userId, string roomId, VoiceRole role, bool checkRoomExists)
    {
        if (Credentials == null || Room != null)
            return WrongStateCode;
        if (SimulatedOutcome == Outcome.Refusal)
            return RejectedCode;
        if (SimulatedOutcome == Outcome.Failure)
            return SendEvent(VoiceEvent.JoinFailed, roomId, userId, RejectedCode);
        Room = roomId;
        SendEvent(VoiceEvent.Joined, roomId, userId);
        return SendEvent(VoiceEvent.RecordPermission);
    }

    public int LeaveAllRooms()
    {
        if (Credentials == null)
            return WrongStateCode;
        if (SimulatedOutcome == Outcome.Refusal)
            return RejectedCode;
        Room = null;
        return SendEvent(VoiceEvent.LeftAll);
    }

    public void SetMicrophoneMuted(bool isMuted)
    {
        IsMicrophoneMuted = isMuted;
        SendRoomEvent(isMuted ? VoiceEvent.LocalMicOff : VoiceEvent.LocalMicOn);
    }

    public void SetSpeakerMuted(bool isMuted)
    {
        IsSpeakerMuted = isMuted;
        // The output is muted automatically while the game is paused. Do not report this as a mute event, because the output would then stay muted after the
        // pause.
        if (!Application.IsPaused)
            SendRoomEvent(isMuted ? VoiceEvent.LocalSpeakerOff : VoiceEvent.LocalSpeakerOn);
    }

    public void SetVolume(uint volume) => Volume = volume;

    public void SetMemberMicrophoneMuted(string userId, bool isMuted) => SendRoomEvent(isMuted ? VoiceEvent.OtherMicOff : VoiceEvent.OtherMicOn, userId);

    public void SetMemberAudioEnabled(string userId, bool isListening) =>
        SendRoomEvent(isListening ? VoiceEvent.ListenOtherOn : VoiceEvent.ListenOtherOff, userId);

    public void SetReleaseMicrophoneOnMute(bool isReleased) => ReleasesMicrophoneOnMute = isReleased;

    public void SetVoiceActivityReporting(bool isReported) => IsVoiceActivityReportingEnabled = isReported;

    /// <summary>Sends the given text as an event, for example to simulate other players in the room.</summary>
    public void RaiseRawEvent(string text) => MainLoop.Post(() => _eventCallback?.Invoke(text));

    private void SendRoomEvent(VoiceEvent code, string userId = "")
    {
        if (Room != null)
            SendEvent(code, Room, userId);
    }

    private int SendEvent(VoiceEvent code, string roomId = "", string param = "", int error = 0)
    {
        RaiseRawEvent(FormattableString.Invariant($"{(int)code},{error},{roomId},{param}"));
        return 0;
    }
}
