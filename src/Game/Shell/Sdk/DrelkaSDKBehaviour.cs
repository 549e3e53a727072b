using System.Runtime.CompilerServices;
using Newtonsoft.Json;

namespace Frameward.Game.Shell.Sdk;

/// <summary>Hears the channel's answers, and keeps the callbacks that wait for them and the account that is logged in.</summary>
public sealed class DrelkaSDKBehaviour : Component, IChannelListener
{
    public Action<bool>? initCallBack, loginCallBack, privaceCallBack;
    public Action<bool, string>? payCallback;
    public Action<string>? sdkEventCallback;

    /// <summary>Never called: a logout is told as an event, whoever began it.</summary>
    public Action<bool>? logOutCallBack;

    /// <summary>It outlasts a logout.</summary>
    public ChannelUser? UserInfo { get; private set; }

    private static string AccountGone => Json(new GameSdkManager.EventData { eventID = GameSdkManager.AccountGone, eventValue = 1, eventDesc = "" });

    public void onInitSuccess()
    {
        Note();
        initCallBack?.Invoke(true);
    }

    public void onInitFailed(ChannelError error)
    {
        Note(Json(error));
        initCallBack?.Invoke(false);
    }

    public void onLoginSuccess(ChannelUser user)
    {
        Note(Json(user));
        UserInfo = user;
        loginCallBack?.Invoke(true);
    }

    public void onSwitchAccountSuccess(ChannelUser user)
    {
        Note(Json(user));
        UserInfo = user;
        sdkEventCallback?.Invoke(AccountGone);
    }

    public void onLoginFailed(ChannelError error)
    {
        Note(Json(error));
        loginCallBack?.Invoke(false);
    }

    public void onLogoutSuccess()
    {
        Note();
        if (sdkEventCallback == null)
            Note("sdkEventCallback is null");
        else
            sdkEventCallback(AccountGone);
    }

    public void onSucceed(string text) => Note(text);

    public void onFailed(string text) => Note(text);

    public void onPaySuccess(ChannelPayResult result)
    {
        Note(Json(result));
        payCallback?.Invoke(true, "");
    }

    public void onPayFailed(ChannelPayResult result)
    {
        Note(Json(result));
        payCallback?.Invoke(false, "");
    }

    /// <summary>The scripts hear nothing of a payment that the player has called off.</summary>
    public void onPayCancel(ChannelPayResult result) { }

    public void onExitSuccess()
    {
        Note();
        Services.Channel.ExitGame();
    }

    public void onPrivaceAgree()
    {
        Note();
        privaceCallBack?.Invoke(true);
    }

    public void onPrivaceRefuse()
    {
        Note();
        privaceCallBack?.Invoke(false);
    }

    public void onCallbackSuccess(string text) => Note(text);

    public void onCallbackFaild(string text) => Note(text);

    private static string Json(object record) => JsonConvert.SerializeObject(record);

    private static void Note(string payload = "", [CallerMemberName] string callback = "") => DrelkaSDK.Note(payload, callback);
}
