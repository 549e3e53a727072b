using Newtonsoft.Json;

namespace Frameward.Game.Shell.Sdk;

/// <summary>The SDK of the store that distributes the game. Results are reported to the listener on the main thread, in a later frame.</summary>
public interface IStoreSdk
{
    bool HasExitDialog { get; }

    int DistributionChannelType { get; }

    void SetListener(IStoreSdkListener listener);

    void Init();

    void Login();

    void Logout();

    void Pay(StoreOrder order, PlayerCharacterInfo role);

    void ShowExitDialog();

    void ExitGame();

    /// <summary>Returns a configuration value, or an empty string if the key is unknown.</summary>
    string GetConfig(string key);

    void ReportCharacter(PlayerCharacterInfo role, bool isCreated);

    void Upload(string eventName, string json, string deviceId);
}

/// <summary>Receives the results of requests and other events from the store SDK.</summary>
public interface IStoreSdkListener
{
    void onInitSuccess();
    void onInitFailed(StoreError error);
    void onLoginSuccess(StoreAccount user);
    void onSwitchAccountSuccess(StoreAccount user);
    void onLoginFailed(StoreError error);
    void onLogoutSuccess();
    void onSucceed(string text);
    void onFailed(string text);
    void onPaySuccess(StorePaymentResult result);
    void onPayFailed(StorePaymentResult result);
    void onPayCancel(StorePaymentResult result);
    void onExitSuccess();
    void onPrivaceAgree();
    void onPrivaceRefuse();
    void onCallbackSuccess(string text);
    void onCallbackFaild(string text);
}

public sealed record StoreError(string errMsg);

/// <summary>A store account. The token is excluded from JSON and from <see cref="ToString"/>, so that it is never logged.</summary>
public sealed record StoreAccount(string uid, string userName, [property: JsonIgnore] string token)
{
    public override string ToString() => uid;
}

public sealed record StorePaymentResult(string orderId, string cpOrderId, string extraParam);

/// <param name="cpOrderID">The order id on the game server.</param>
/// <param name="callbackUrl">The URL that the store calls to notify the game server of the payment.</param>
public sealed record StoreOrder(string goodsID, string goodsName, string goodsDesc, string quantifier, string cpOrderID, string callbackUrl,
    string extrasParams, double price, double amount, int count);

public sealed record PlayerCharacterInfo(string serverName = "", string serverID = "", string gameRoleName = "", string gameRoleID = "",
    string gameRoleBalance = "", string vipLevel = "", string gameRoleLevel = "", string partyName = "", string roleCreateTime = "",
    string profession = "", string gameRoleGender = "", string gameRolePower = "", string partyId = "", string professionId = "",
    string partyRoleId = "", string partyRoleName = "", string friendlist = "");
