using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Update;

namespace Frameward.Game.Shell.Sdk;

// Voice chat functions. Voice chat events are passed to the script function "ReceiveTolvoTalkCallback".
public static partial class GameSdkManager
{
    public static bool TolvoTalkInited { get; private set; }

    private static TolvoSDKTool VoiceChat => TolvoSDKTool.GetInstance()
        ?? throw new InvalidOperationException("InitTolvoTalk must be called before other voice chat functions.");

    /// <summary>Initializes voice chat. If the key or secret is null or empty, falls back to the value in the built-in PlatformConfig file.</summary>
    public static void InitTolvoTalk(string? key, string? secret)
    {
        if (TolvoTalkInited)
            return;
        GameChannelConfig? channelConfig = GameChannelConfig.Load();
        var tool = Host.SceneObject.Add<TolvoSDKTool>();
        tool.AddSDKCallback(TolvoTalkListener);
        tool.InitSDK(FirstNonEmpty(key, channelConfig?.voiceAppKey), FirstNonEmpty(secret, channelConfig?.voiceAppSecret));

        static string FirstNonEmpty(string? value, string? fallback) => string.IsNullOrEmpty(value) ? fallback ?? "" : value;
    }

    public static void UnInitTolvoTalk()
    {
        if (!TolvoTalkInited)
            return;
        VoiceChat.UnInitSDK();
        TolvoTalkInited = false;
    }

    public static bool JoinTolvoTalk(string uId, string roomId) => VoiceChat.JoinTalk(uId, roomId);

    public static bool LeaveTolvoTalk() => VoiceChat.LeaveTalk();

    /// <param name="status">True to mute the microphone.</param>
    public static void TolvoSetMicStatus(bool status) => VoiceChat.SetMicStatus(status);

    /// <param name="status">True to mute the speaker.</param>
    public static void TolvoSetSpeakerStatus(bool status) => VoiceChat.SetSpeakerStatus(status);

    public static void TolvoSetSpeakerVolume(int value) => VoiceChat.SetSpeakerVolume(value);

    /// <param name="status">True to mute the other player's microphone.</param>
    public static void TolvoSetOtherMicStatus(string uId, bool status) => VoiceChat.SetOtherMicMute(uId, status);

    /// <param name="status">True to listen to the other player.</param>
    public static void TolvoSetListenOtherVoice(string uId, bool status) => VoiceChat.SetListenOtherVoice(uId, status);

    public static void TolvoTalkListener(int eventType, int errorCode, string channelId, string param)
    {
        if (eventType == (int)VoiceEvent.InitOk)
            TolvoTalkInited = true;
        GameLuaBridge.ReceiveTolvoTalkCallback(eventType, errorCode, channelId, param);
    }
}
