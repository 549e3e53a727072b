/*
 * Turns store events into calls to the callbacks that DrelkaSDK placed here before making a
 * request. Login and payment results go to their own callbacks, while logouts and account switches
 * share one JSON event sent through sdkEventCallback. The callbacks stay set after use, so a
 * repeated event runs the same one again until a new request replaces it. Events without a
 * callback are only logged.
 */
using System.Runtime.CompilerServices;
using Newtonsoft.Json;

namespace Frameward.Game.Shell.Sdk;

/// <summary>Receives events from the store SDK. Stores the current account and the callbacks for pending requests.</summary>
public sealed class DrelkaSDKBehaviour : Component, IStoreSdkListener
{
    public Action<bool>? initCallBack, loginCallBack, privaceCallBack;
    public Action<bool, string>? payCallback;
    public Action<string>? sdkEventCallback;

    /// <summary>Unused. All logouts are reported by <see cref="sdkEventCallback"/>.</summary>
    public Action<bool>? logOutCallBack;

    /// <summary>The account that logged in most recently. Not cleared on logout.</summary>
    public StoreAccount? UserInfo { get; private set; }

    /// <summary>
    /// Gives {"eventID":1,"eventValue":1,"eventDesc":""}. GameSdkManager.SdkEventCallback parses
    /// this text and returns the player to the login on id 1.
    /// </summary>
    private static string AccountChangedEventJson =>
        ToJson(new GameSdkManager.EventData { eventID = GameSdkManager.AccountChangedEventId, eventValue = 1, eventDesc = "" });

    public void onInitSuccess()
    {
        LogCallback();
        initCallBack?.Invoke(true);
    }

    public void onInitFailed(StoreError error)
    {
        // The error details reach only the log, since the callback carries just false.
        LogCallback(ToJson(error));
        initCallBack?.Invoke(false);
    }

    public void onLoginSuccess(StoreAccount user)
    {
        LogCallback(ToJson(user));
        // Stored before the callback runs, so that the callback can already read the new account
        // through GetUid and GetToken.
        UserInfo = user;
        loginCallBack?.Invoke(true);
    }

    /// <summary>
    /// Does not touch loginCallBack. The new account is stored first, then the scripts are told of
    /// the change in the same way as for a logout.
    /// </summary>
    public void onSwitchAccountSuccess(StoreAccount user)
    {
        LogCallback(ToJson(user));
        UserInfo = user;
        sdkEventCallback?.Invoke(AccountChangedEventJson);
    }

    public void onLoginFailed(StoreError error)
    {
        LogCallback(ToJson(error));
        loginCallBack?.Invoke(false);
    }

    public void onLogoutSuccess()
    {
        LogCallback();
        // A logout may arrive before DrelkaSDK.Init has set the callback. The log line then is the
        // only trace of it.
        if (sdkEventCallback == null)
            LogCallback("sdkEventCallback is null");
        else
            sdkEventCallback(AccountChangedEventJson);
    }

    public void onSucceed(string text) => LogCallback(text);

    public void onFailed(string text) => LogCallback(text);

    public void onPaySuccess(StorePaymentResult result)
    {
        LogCallback(ToJson(result));
        // The text argument is empty for success and failure alike, so callers can rely only on
        // the flag.
        payCallback?.Invoke(true, "");
    }

    public void onPayFailed(StorePaymentResult result)
    {
        LogCallback(ToJson(result));
        payCallback?.Invoke(false, "");
    }

    /// <summary>Does nothing, because scripts are not notified when the player cancels a payment.</summary>
    public void onPayCancel(StorePaymentResult result) { }

    public void onExitSuccess()
    {
        LogCallback();
        // The store's exit dialog only reports the player's choice, so the game must ask the store
        // to close it here.
        PlatformServices.Store.ExitGame();
    }

    public void onPrivaceAgree()
    {
        LogCallback();
        privaceCallBack?.Invoke(true);
    }

    public void onPrivaceRefuse()
    {
        LogCallback();
        privaceCallBack?.Invoke(false);
    }

    public void onCallbackSuccess(string text) => LogCallback(text);

    public void onCallbackFaild(string text) => LogCallback(text);

    private static string ToJson(object record) => JsonConvert.SerializeObject(record);

    /// <summary>
    /// Passes the event's name on explicitly. Otherwise LogCall would fill in "LogCallback" for
    /// each event.
    /// </summary>
    private static void LogCallback(string payload = "", [CallerMemberName] string callback = "") => DrelkaSDK.LogCall(payload, callback);
}
