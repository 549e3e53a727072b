using System.Globalization;

namespace Frameward.Game.Shell.Sdk;

/// <summary>Connects the game to the voice chat service. Tracks the room state and forwards the service's events to one listener.</summary>
public sealed class TolvoSDKTool : Component
{
    private const int InitialVolume = 70;

    private static TolvoSDKTool? instance;

    private volatile bool inited, microphoneIsOn, speakerIsOn, microphoneIsPermission;
    private volatile bool _isPaused;
    private volatile VoiceRoomState state = VoiceRoomState.Left;
    private Listener? sdkListener;

    public delegate void Listener(int eventType, int errorCode, string channelId, string param);

    private enum VoiceRoomState
    {
        Joining = 0,
        Joined = 1,
        LeavingAll = 3,
        Left = 4,
    }

    private static IVoiceChat Voice => PlatformServices.Voice;

    /// <summary>Returns the newest instance. Older instances are still attached to the application object but are inactive.</summary>
    public static TolvoSDKTool? GetInstance() => instance;

    public bool IsInited() => inited;

    public void InitSDK(string key, string secret)
    {
        int result = Voice.Init(key, secret, region: 0, extRegionName: "");
        if (result == 0)
            return;
        Log.Info("sdk init fail");
        sdkListener?.Invoke((int)VoiceEvent.InitFailed, result, "", "");
    }

    public void UnInitSDK() => Voice.Shutdown();

    public void AddSDKCallback(Listener? callback) => sdkListener = callback;

    public void SetMicStatus(bool status) => Voice.SetMicrophoneMuted(status);

    /// <param name="status">Whether to mute the speaker.</param>
    public void SetSpeakerStatus(bool status)
    {
        if (status)
            speakerIsOn = false; // during a pause, the event of the service does not change the setting
        Voice.SetSpeakerMuted(status);
    }

    /// <summary>Sets the volume. Negative values are treated as 0, because the service uses unsigned integers.</summary>
    public void SetSpeakerVolume(int value) => Voice.SetVolume((uint)Math.Max(value, 0));

    public void SetOtherMicMute(string userID, bool status) => Voice.SetMemberMicrophoneMuted(userID, status);

    public void SetListenOtherVoice(string userID, bool status) => Voice.SetMemberAudioEnabled(userID, status);

    public bool JoinTalk(string uId, string roomId)
    {
        if (state != VoiceRoomState.Left)
            return false;
        Voice.SetVolume(InitialVolume);
        if (Voice.JoinRoom(uId, roomId, VoiceRole.FreeTalker, checkRoomExists: false) != 0)
            return false;
        state = VoiceRoomState.Joining;
        return true;
    }

    public bool LeaveTalk()
    {
        if (state is not (VoiceRoomState.Joining or VoiceRoomState.Joined) || Voice.LeaveAllRooms() != 0)
            return false;
        state = VoiceRoomState.LeavingAll;
        return true;
    }

    /// <param name="text">The event as "code,errorCode,channelId,param". The last part may contain commas.</param>
    /// <exception cref="FormatException">The text does not have this format.</exception>
    public void OnEvent(string text)
    {
        if (text.Split(',', 4) is not [var first, var second, var channelId, var param])
            throw new FormatException($"The voice event \"{text}\" does not have four parts.");
        var code = (VoiceEvent)int.Parse(first, CultureInfo.InvariantCulture);
        int errorCode = int.Parse(second, CultureInfo.InvariantCulture);
        if (!Enum.IsDefined(code) || code == VoiceEvent.Joined && state == VoiceRoomState.LeavingAll)
            return;
        UpdateState(code, errorCode);
        sdkListener?.Invoke((int)code, errorCode, channelId, param);
        if (code == VoiceEvent.InitOk)
            Voice.SetReleaseMicrophoneOnMute(true);
        else if (code == VoiceEvent.Joined)
            Voice.SetVoiceActivityReporting(true);
    }

    // Registers the event callback on creation, because events may arrive before the first update of this component.
    protected override void OnCreate()
    {
        instance = this;
        if (Voice.ConnectToNativeSdk())
            Voice.SetEventCallback(OnEvent);
    }

    protected override void OnPauseChanged(bool paused)
    {
        _isPaused = paused;
        if (instance != this || state != VoiceRoomState.Joined)
            return;
        if (paused)
            Voice.SetSpeakerMuted(true);
        else
            RestoreMuteStates();
    }

    protected override void OnQuit() => UnInitSDK();

    // Shuts down the voice chat, because the application can restart within the same process.
    protected override void OnDestroy()
    {
        if (instance != this)
            return;
        GameSdkManager.UnInitTolvoTalk();
        Voice.SetEventCallback(null);
        instance = null;
    }

    private void UpdateState(VoiceEvent code, int errorCode)
    {
        switch (code)
        {
            case VoiceEvent.InitOk:
                inited = true;
                break;
            case VoiceEvent.Joined:
                state = VoiceRoomState.Joined;
                break;
            case VoiceEvent.JoinFailed or VoiceEvent.LeftOne or VoiceEvent.LeftAll:
                state = VoiceRoomState.Left;
                break;
            case VoiceEvent.RecordPermission:
                microphoneIsPermission = errorCode == 0;
                break;
            case VoiceEvent.LocalMicOn or VoiceEvent.LocalMicOff:
                microphoneIsOn = code == VoiceEvent.LocalMicOn;
                break;
            case VoiceEvent.LocalSpeakerOn:
                speakerIsOn = true;
                break;
            case VoiceEvent.LocalSpeakerOff when !_isPaused: // during a pause, the game itself mutes the speaker, which is not the player's setting
                speakerIsOn = false;
                break;
        }
    }

    /// <summary>Restores the player's microphone and speaker settings after a pause.</summary>
    private void RestoreMuteStates()
    {
        if (microphoneIsPermission)
        {
            Voice.SetMicrophoneMuted(true);
            if (microphoneIsOn)
                Voice.SetMicrophoneMuted(false);
        }
        Voice.SetSpeakerMuted(true);
        if (speakerIsOn)
            Voice.SetSpeakerMuted(false);
    }
}
