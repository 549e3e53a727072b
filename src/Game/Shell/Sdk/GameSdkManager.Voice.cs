using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Update;

namespace Frameward.Game.Shell.Sdk;

// Voice chat. Its events reach the scripts as "ReceiveTolvoTalkCallback".
public static partial class GameSdkManager
{
    public static bool TolvoTalkInited { get; private set; }

    private static TolvoSDKTool Talk => TolvoSDKTool.GetInstance() ?? throw new InvalidOperationException("Voice chat needs InitTolvoTalk first.");

    /// <summary>An empty key or secret stands for that of the build.</summary>
    public static void InitTolvoTalk(string? key, string? secret)
    {
        if (TolvoTalkInited)
            return;
        GameChannelConfig? build = GameChannelConfig.Load();
        var tool = Host.Object.Add<TolvoSDKTool>();
        tool.AddSDKCallback(TolvoTalkListener);
        tool.InitSDK(Either(key, build?.voiceAppKey), Either(secret, build?.voiceAppSecret));

        static string Either(string? given, string? usual) => string.IsNullOrEmpty(given) ? usual ?? "" : given;
    }

    public static void UnInitTolvoTalk()
    {
        if (!TolvoTalkInited)
            return;
        Talk.UnInitSDK();
        TolvoTalkInited = false;
    }

    public static bool JoinTolvoTalk(string uId, string roomId) => Talk.JoinTalk(uId, roomId);

    public static bool LeaveTolvoTalk() => Talk.LeaveTalk();

    /// <param name="status">True mutes.</param>
    public static void TolvoSetMicStatus(bool status) => Talk.SetMicStatus(status);

    /// <param name="status">True mutes.</param>
    public static void TolvoSetSpeakerStatus(bool status) => Talk.SetSpeakerStatus(status);

    public static void TolvoSetSpeakerVolume(int value) => Talk.SetSpeakerVolume(value);

    /// <param name="status">True mutes.</param>
    public static void TolvoSetOtherMicStatus(string uId, bool status) => Talk.SetOtherMicMute(uId, status);

    /// <param name="status">True listens.</param>
    public static void TolvoSetListenOtherVoice(string uId, bool status) => Talk.SetListenOtherVoice(uId, status);

    public static void TolvoTalkListener(int eventType, int errorCode, string channelId, string param)
    {
        if (eventType == (int)VoiceEvent.InitOk)
            TolvoTalkInited = true;
        GameLuaBridge.ReceiveTolvoTalkCallback(eventType, errorCode, channelId, param);
    }
}
