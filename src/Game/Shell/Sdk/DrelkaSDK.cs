/*
 * Passes login, logout, payment and character reports to the store and leaves the answers to a
 * DrelkaSDKBehaviour. InitSDK must come first, because it creates that receiver and registers it
 * as the store's listener. A request then puts its callback into the receiver and calls the store,
 * and the receiver runs the callback when the matching event arrives. GetUid and GetToken read the
 * account that the receiver stored at the last login or account switch.
 */
using System.Globalization;
using System.Runtime.CompilerServices;

namespace Frameward.Game.Shell.Sdk;

/// <summary>Forwards the game's requests to the store SDK.</summary>
public sealed class DrelkaSDK : Singleton<DrelkaSDK>
{
    /// <summary>
    /// Null until InitSDK has run, which the request methods use as their test for initialization.
    /// </summary>
    private DrelkaSDKBehaviour? receiver;
    /// <summary>
    /// The role reported last, kept so that ReportCharacterLevel can send a full record when only
    /// the level is known.
    /// </summary>
    private PlayerCharacterInfo roleInfo = new();

    private static IStoreSdk Store => PlatformServices.Store;

    /// <summary>
    /// The default applies only when the key is missing. A key that is present with an empty value
    /// returns the empty value.
    /// </summary>
    public static string SafeGet(Dictionary<string, string> dict, string key, string defaultValue) => dict.GetValueOrDefault(key, defaultValue);

    /// <summary>Initializes the store SDK with a new event listener.</summary>
    public void InitSDK(Action<bool>? initCallBack)
    {
        LogCall();
        receiver = new SceneObject("DrelkaSdk") { KeepOnSceneChange = true }.Add<DrelkaSDKBehaviour>();
        Store.SetListener(receiver);
        // Set before Store.Init, so that a result raised during that call already finds its
        // callback.
        receiver.initCallBack = initCallBack;
        Store.Init();
    }

    /// <summary>
    /// Only registers the event callback and reports true at once, without contacting the store.
    /// Before InitSDK there is no receiver, so the event callback is dropped, but callBack still
    /// gets true.
    /// </summary>
    public void Init(Action<bool>? callBack, Action<string>? sdkEventCallback)
    {
        LogCall();
        receiver?.sdkEventCallback = sdkEventCallback;
        callBack?.Invoke(true);
    }

    /// <summary>Logs in to the store. A second call replaces the callback of a pending login. Does nothing before <see cref="InitSDK"/>.</summary>
    public void LoginSDK(Action<bool>? loginCallBack)
    {
        if (receiver == null)
        {
            LogCall("the SDK is not initialised");
            return;
        }
        receiver.loginCallBack = loginCallBack;
        Store.Login();
    }

    public void LogoutSDK(Action<bool>? logOutCallBack)
    {
        if (receiver == null)
            return;
        receiver.logOutCallBack = logOutCallBack;
        Store.Logout();
    }

    public void SwitchAccount(Action<bool>? callBack)
    {
        if (receiver == null)
            return;
        // Login is requested without waiting for the logout to be confirmed. The callback gets
        // only the login result, and a successful logout is still announced through
        // sdkEventCallback.
        LogoutSDK(static _ => { });
        LoginSDK(callBack);
    }

    public string GetUid()
    {
        string uid = receiver?.UserInfo?.uid ?? "";
        LogCall(uid);
        return uid;
    }

    public string GetToken()
    {
        string token = receiver?.UserInfo?.token ?? "";
        // Logs only whether a token exists, not the token itself.
        LogCall(token == "" ? "" : "(not shown)");
        return token;
    }

    public string GetChannelName(string? defaultChannelId)
    {
        // The name is built from the store's channel type and defaultChannelId is not used. A type
        // of "3" gives "drelka_3".
        string type = GameSdkManager.GetDrelkaLoginType();
        LogCall(type);
        return "drelka_" + type;
    }

    public string GetExtrasConfig(string key) => Store.GetConfig(key);

    /// <exception cref="FormatException">The price, amount or count is missing or is not a number.</exception>
    /// <exception cref="KeyNotFoundException">A required field is missing from <paramref name="roleInfo"/>.</exception>
    public void PaySDK(Dictionary<string, string> data, Dictionary<string, string> roleInfo, Action<bool, string>? callback)
    {
        if (receiver == null)
            return;
        // There is one slot, so a second payment replaces the callback of a pending one. Parsing
        // comes afterwards: if it throws, the store is not called.
        receiver.payCallback = callback;
        Store.Pay(ParseOrder(data), ParsePlayerCharacter(roleInfo));
    }

    /// <summary>
    /// The compiler fills in the name of the calling method, so LogCall() in InitSDK writes
    /// "[DrelkaSDK] InitSDK". TrimEnd removes the space left by an empty payload.
    /// </summary>
    internal static void LogCall(string payload = "", [CallerMemberName] string operation = "") => Log.Info($"[DrelkaSDK] {operation} {payload}".TrimEnd());

    /// <summary>
    /// Only drops the reference. The receiver's scene object is not removed here.
    /// </summary>
    internal static void ResetInstance() => m_Instance = null;

    internal void ReportCharacter(PlayerCharacterInfo role, bool isCreated)
    {
        roleInfo = role;
        Store.ReportCharacter(role, isCreated);
    }

    /// <summary>
    /// Copies the last role with the new level. ReportCharacter stores that copy, so later level
    /// reports build on it.
    /// </summary>
    internal void ReportCharacterLevel(string level) => ReportCharacter(roleInfo with { gameRoleLevel = level }, isCreated: false);

    /// <summary>
    /// Missing text fields become empty strings, but a missing number throws, because an empty
    /// string cannot be parsed. A price of "1.50" gives 1.5. The count must be a whole number, so
    /// "2.5" throws too.
    /// </summary>
    private static StoreOrder ParseOrder(Dictionary<string, string> data)
    {
        return new StoreOrder(GetText("goodsID"), GetText("goodsName"), GetText("goodsDesc"), GetText("quantifier"), GetText("cpOrderID"),
            GetText("callbackUrl"),
            GetText("drelkaParam"), ParseNumber("price"), ParseNumber("amount"), int.Parse(GetText("count"), CultureInfo.InvariantCulture));

        string GetText(string key) => SafeGet(data, key, "");

        // Thousands separators are not allowed, because "1,50" would be read as 150.
        double ParseNumber(string key) => double.Parse(GetText(key), NumberStyles.Float, CultureInfo.InvariantCulture);
    }

    private static PlayerCharacterInfo ParsePlayerCharacter(Dictionary<string, string> role) => new(role["serverName"], role["serverID"], role["gameRoleName"],
        role["gameRoleID"], role["gameRoleBalance"], role["vipLevel"], role["gameRoleLevel"], role["partyName"], role["roleCreateTime"],
        role["profession"], role["gameRoleGender"], role["gameRolePower"], role["partyId"], role["professionId"], role["partyRoleId"],
        role["partyRoleName"], role["friendlist"]);
}
