using System.Globalization;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Update;
using Newtonsoft.Json;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Shell.Sdk;

/// <summary>The scripts' way to the channel (account, payment, exit), to voice chat and to facts about the device.</summary>
public static partial class GameSdkManager
{
    /// <summary>The event of a logout or an account switch inside the channel.</summary>
    internal const int AccountLostEventId = 1;

    /// <summary>An event of the channel; it travels as JSON.</summary>
    public struct EventData
    {
        public int eventID;
        public int eventValue;
        public string eventDesc;
    }

    public static bool Inited { get; private set; }

    /// <summary>A logout inside the channel leaves it set, until the scripts answer with <see cref="LogoutSDK"/>.</summary>
    public static bool Logined { get; private set; }

    public static void Init(Action<bool>? initCallBack) => DrelkaSDK.Instance.InitSDK(isReady => DrelkaSDK.Instance.Init(_ =>
    {
        Inited = isReady;
        initCallBack?.Invoke(Inited);
    }, SdkEventCallback));

    public static void AutoLogin(Action<bool>? loginCallBack)
    {
        GameLog.Log("DrelkaSDK Login");
        Login((isLoggedIn, _, _) => loginCallBack?.Invoke(isLoggedIn));
    }

    public static void Login(Action<bool, int, string>? loginCallBack) => DrelkaSDK.Instance.LoginSDK(isLoggedIn =>
    {
        Logined = isLoggedIn;
        loginCallBack?.Invoke(Logined, 0, "");
    });

    /// <param name="isSDKCallback">The channel has told of the logout, and need not be asked for another.</param>
    public static void LogoutSDK(bool isSDKCallback)
    {
        Logined = false;
        if (!isSDKCallback)
            DrelkaSDK.Instance.LogoutSDK(static _ => { });
    }

    public static void Exit()
    {
        Inited = Logined = false;
        GameLog.Log("SDK EXIT");
        Application.Quit();
    }

    public static bool IsSupportExitGame() => Services.Channel.HasExitDialog;

    /// <summary>Shows the channel's exit dialog, which ends the application by itself; without one the callback gets false.</summary>
    public static void SDKExitGame(Action<bool>? callback)
    {
        if (IsSupportExitGame())
            Services.Channel.ShowExitDialog();
        else
            RequireCallback(callback)(false);
    }

    /// <summary>The one overload that pays. A payment that the player calls off gets no answer.</summary>
    public static void PurchaseProduct(LuaTable payProperties, LuaTable roleInfo, Action<bool, string>? purchaseCallback) =>
        DrelkaSDK.Instance.PaySDK(GameUtil.TableToDict(payProperties), GameUtil.TableToDict(roleInfo), purchaseCallback);

    /// <summary>Neither pays nor answers: this channel needs the role.</summary>
    public static void PurchaseProduct(LuaTable payProperties, Action<bool, string>? purchaseCallback)
    {
        GameUtil.TableToDict(payProperties);
        Log.Info("error");
    }

    /// <summary>Answers success WITHOUT CHARGING anything. Never hand out goods on its word.</summary>
    public static void PurchaseProduct(string playerId, string orderId, string produceId, string produceName, int producePrice, string priceUnit,
        string attach, string noticeUrl, Action<bool, int>? purchaseCallback) => purchaseCallback?.Invoke(true, 0);

    /// <summary>Empty before the first login, whatever the default.</summary>
    public static string GetOpenId(string? defaultAccount) => DrelkaSDK.Instance.GetUid();

    public static string GetToken() => DrelkaSDK.Instance.GetToken();

    public static string GetSessionId() => GetToken();

    public static string GetDrelkaLoginType() => Services.Channel.ParentChannelType.ToString(CultureInfo.InvariantCulture);

    public static string GetPlatform(string defaultChannelId)
    {
        Log.Info("渠道 " + defaultChannelId);
        return defaultChannelId;
    }

    public static bool IsNetworkConnected() => Host.IsNetworkConnect();

    /// <summary>1 in a local network, 2 through a carrier, 0 without a network.</summary>
    public static int GetNetworkType() => Services.Device.NetworkType switch
    {
        NetworkType.Local => 1,
        NetworkType.Cellular => 2,
        _ => 0,
    };

    public static string GetNettType() => Services.Device.NetworkType switch
    {
        NetworkType.Local => "wifi",
        NetworkType.Cellular => "mobile",
        _ => "none",
    };

    public static string GetDeviceInfo() => Application.SystemInfo.DeviceId;

    /// <summary>The machine in one line, for reports.</summary>
    public static string GetDevInfo()
    {
        SystemInfo info = Application.SystemInfo;
        return $"deviceModel:{info.Model}|memory:{info.MemoryMb}|processorType:{info.Processor}|processorFreq:{info.ProcessorMhz}"
            + $"|processorCount:{info.ProcessorCount}|graphicsDeviceName:{info.Graphics}";
    }

    public static void ShowPrivacy() => OpenAgreementPage("/agreement/privacy/id/11111.html");

    public static void ShowAgreement() => OpenAgreementPage("/agreement/read/id/11111.html");

    /// <summary>Hands the events that scripts know on to them.</summary>
    public static void SdkEventCallback(int eventID, int eventValue, string eventDesc)
    {
        if (eventID is 1 or 2 or (>= 4 and <= 7) or 11 or (>= 14 and <= 19))
            GameLuaBridge.ReceiveSDKCallback(eventID, eventValue, eventDesc);
    }

    /// <param name="data">An <see cref="EventData"/> as JSON.</param>
    public static void SdkEventCallback(string data)
    {
        Log.Info("SdkEventCallback " + data);
        if (JsonConvert.DeserializeObject<EventData>(data).eventID == AccountLostEventId)
            GameLuaBridge.BackToLogin();
    }

    /// <summary>No channel wants to know.</summary>
    public static void ApplicationPause(bool isPause) { }

    public static string GetNativeIP(string ip) => ip;

    internal static void ResetState() => Inited = Logined = TolvoTalkInited = false;

    private static ApplicationHost Host => ApplicationHost.Instance ?? throw new InvalidOperationException("There is no application object.");

    private static Action<bool> RequireCallback(Action<bool>? callback) => callback ?? throw new ArgumentNullException(nameof(callback));

    private static void OpenAgreementPage(string path)
    {
        if (GameChannelConfig.Load()?.agreementHost is { Length: > 0 } host)
            Application.OpenUrl($"https://{host}{path}");
        else
            Log.Error("PlatformConfig names no agreementHost, so there is no page to show.");
    }
}
