using System.Globalization;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Update;
using Newtonsoft.Json;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Shell.Sdk;

/// <summary>Gives scripts access to the store SDK (account, payment, exit), the voice chat and device information.</summary>
public static partial class GameSdkManager
{
    /// <summary>The id of the event that is sent when the player logs out or switches accounts.</summary>
    internal const int AccountChangedEventId = 1;

    /// <summary>An event from the store SDK, passed as JSON.</summary>
    public struct EventData
    {
        public int eventID;
        public int eventValue;
        public string eventDesc;
    }

    public static bool Inited { get; private set; }

    /// <summary>Whether the player is logged in. After a logout in the store's UI, this stays true until the scripts call <see cref="LogoutSDK"/>.</summary>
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

    /// <param name="isSDKCallback">True if the store has already logged the player out. In this case, only the local state is updated.</param>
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

    public static bool IsSupportExitGame() => PlatformServices.Store.HasExitDialog;

    /// <summary>
    /// Shows the store's exit dialog. If the player confirms, the application closes. If the store has no exit dialog, calls the callback with false.
    /// </summary>
    public static void SDKExitGame(Action<bool>? callback)
    {
        if (IsSupportExitGame())
            PlatformServices.Store.ShowExitDialog();
        else
            RequireCallback(callback)(false);
    }

    /// <summary>Buys a product. This is the only overload that charges the player. The callback is not called if the player cancels.</summary>
    public static void PurchaseProduct(LuaTable payProperties, LuaTable roleInfo, Action<bool, string>? purchaseCallback) =>
        DrelkaSDK.Instance.PaySDK(GameUtil.TableToDict(payProperties), GameUtil.TableToDict(roleInfo), purchaseCallback);

    /// <summary>Does nothing, because the store also requires information about the player's character. Use the overload with `roleInfo`.</summary>
    public static void PurchaseProduct(LuaTable payProperties, Action<bool, string>? purchaseCallback)
    {
        GameUtil.TableToDict(payProperties);
        Log.Info("error");
    }

    /// <summary>Always fails, because the store also requires information about the player's character. Use the overload with `roleInfo`.</summary>
    public static void PurchaseProduct(string playerId, string orderId, string produceId, string produceName, int producePrice, string priceUnit,
        string attach, string noticeUrl, Action<bool, int>? purchaseCallback)
    {
        Log.Error("Nothing was purchased: PurchaseProduct requires an order, a role and a callback.");
        purchaseCallback?.Invoke(false, 0);
    }

    /// <summary>Returns the account id, or an empty string before the first login. `defaultAccount` is ignored.</summary>
    public static string GetOpenId(string? defaultAccount) => DrelkaSDK.Instance.GetUid();

    public static string GetToken() => DrelkaSDK.Instance.GetToken();

    public static string GetSessionId() => GetToken();

    public static string GetDrelkaLoginType() => PlatformServices.Store.DistributionChannelType.ToString(CultureInfo.InvariantCulture);

    public static string GetPlatform(string defaultChannelId)
    {
        Log.Info("渠道 " + defaultChannelId);
        return defaultChannelId;
    }

    public static bool IsNetworkConnected() => Host.IsNetworkConnect();

    /// <summary>Returns 1 for Wi-Fi or Ethernet, 2 for a mobile network, or 0 if offline.</summary>
    public static int GetNetworkType() => PlatformServices.Device.NetworkType switch
    {
        NetworkType.Local => 1,
        NetworkType.Cellular => 2,
        _ => 0,
    };

    public static string GetNettType() => PlatformServices.Device.NetworkType switch
    {
        NetworkType.Local => "wifi",
        NetworkType.Cellular => "mobile",
        _ => "none",
    };

    public static string GetDeviceInfo() => Application.SystemInfo.InstallationId;

    /// <summary>Returns a one-line description of the device for reports.</summary>
    public static string GetDevInfo()
    {
        SystemInfo info = Application.SystemInfo;
        return $"deviceModel:{info.Model}|memory:{info.MemoryMb}|processorType:{info.ProcessorName}|processorFreq:{info.ProcessorMhz}"
            + $"|processorCount:{info.ProcessorCount}|graphicsDeviceName:{info.GraphicsCardName}";
    }

    public static void ShowPrivacy() => OpenAgreementPage("/agreement/privacy/id/11111.html");

    public static void ShowAgreement() => OpenAgreementPage("/agreement/read/id/11111.html");

    /// <summary>Unused. Forwards an event from the store SDK to the scripts. Unknown event ids are ignored.</summary>
    public static void SdkEventCallback(int eventID, int eventValue, string eventDesc)
    {
        if (eventID is 1 or 2 or (>= 4 and <= 7) or 11 or (>= 14 and <= 19))
            GameLuaBridge.ReceiveSDKCallback(eventID, eventValue, eventDesc);
    }

    /// <param name="data">An <see cref="EventData"/> as JSON.</param>
    public static void SdkEventCallback(string data)
    {
        Log.Info("SdkEventCallback " + data);
        if (JsonConvert.DeserializeObject<EventData>(data).eventID == AccountChangedEventId)
            GameLuaBridge.BackToLogin();
    }

    /// <summary>Does nothing, because no supported store SDK needs to be notified when the game is paused.</summary>
    public static void ApplicationPause(bool isPause) { }

    public static string GetNativeIP(string ip) => ip;

    internal static void ResetState() => Inited = Logined = TolvoTalkInited = false;

    private static ApplicationHost Host => ApplicationHost.Instance
        ?? throw new InvalidOperationException("The SDK requires an ApplicationHost, but none has been created.");

    private static Action<bool> RequireCallback(Action<bool>? callback) => callback ?? throw new ArgumentNullException(nameof(callback));

    private static void OpenAgreementPage(string path)
    {
        if (GameChannelConfig.Load()?.agreementHost is { Length: > 0 } host)
            Application.OpenUrl($"https://{host}{path}");
        else
            Log.Error("The agreement page cannot be opened, because PlatformConfig has no agreementHost.");
    }
}
