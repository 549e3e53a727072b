using Newtonsoft.Json;

namespace Frameward.Game.Shell.Sdk;

/// <summary>The SDK of the store that distributes the game. Results are reported to the listener on the main thread, in a later frame.</summary>
public interface IChannel
{
    bool HasExitDialog { get; }

    int ParentChannelType { get; }

    void SetListener(IChannelListener listener);

    void Init();

    void Login();

    void Logout();

    void Pay(ChannelOrder order, ChannelRole role);

    void ShowExitDialog();

    void ExitGame();

    /// <summary>Returns a configuration value, or an empty string if the key is unknown.</summary>
    string GetConfig(string key);

    void ReportRole(ChannelRole role, bool isCreated);

    void Upload(string eventName, string json, string deviceId);
}

/// <summary>Receives events from the store SDK. The player can also log out or switch accounts in the store's UI.</summary>
public interface IChannelListener
{
    void onInitSuccess();
    void onInitFailed(ChannelError error);
    void onLoginSuccess(ChannelUser user);
    void onSwitchAccountSuccess(ChannelUser user);
    void onLoginFailed(ChannelError error);
    void onLogoutSuccess();
    void onSucceed(string text);
    void onFailed(string text);
    void onPaySuccess(ChannelPayResult result);
    void onPayFailed(ChannelPayResult result);
    void onPayCancel(ChannelPayResult result);
    void onExitSuccess();
    void onPrivaceAgree();
    void onPrivaceRefuse();
    void onCallbackSuccess(string text);
    void onCallbackFaild(string text);
}

public sealed record ChannelError(string errMsg);

/// <summary>A store account. The token is excluded from JSON and from <see cref="ToString"/>, so that it is never logged.</summary>
public sealed record ChannelUser(string uid, string userName, [property: JsonIgnore] string token)
{
    public override string ToString() => uid;
}

public sealed record ChannelPayResult(string orderId, string cpOrderId, string extraParam);

/// <param name="cpOrderID">The order id on the game server.</param>
/// <param name="callbackUrl">The URL that the store calls to notify the game server of the payment.</param>
public sealed record ChannelOrder(string goodsID, string goodsName, string goodsDesc, string quantifier, string cpOrderID, string callbackUrl,
    string extrasParams, double price, double amount, int count);

public sealed record ChannelRole(string serverName = "", string serverID = "", string gameRoleName = "", string gameRoleID = "",
    string gameRoleBalance = "", string vipLevel = "", string gameRoleLevel = "", string partyName = "", string roleCreateTime = "",
    string profession = "", string gameRoleGender = "", string gameRolePower = "", string partyId = "", string professionId = "",
    string partyRoleId = "", string partyRoleName = "", string friendlist = "");
