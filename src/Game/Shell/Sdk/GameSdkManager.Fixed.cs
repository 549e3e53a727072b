/*
 * Answers script calls with constants, without contacting the store or keeping state. Where a
 * callback is called, this happens before the function returns, so scripts must be ready for the
 * result during the call itself. A null callback is ignored, except in VersionUpdate and
 * CheckVersionUpdate, which throw. SDKAgreementUpdate and GetPolicyCheckPopFlag accept a callback
 * but do not call it.
 */
namespace Frameward.Game.Shell.Sdk;

// Script functions for features that the store SDK does not support. They return fixed values.
public static partial class GameSdkManager
{
    // Accounts
    public static bool IsSupportAutoLogin() => false;
    public static bool IsSupportEnterAccount() => false;
    /// <summary>
    /// True because LogoutSDK does reach the store, unlike the account features around it.
    /// </summary>
    public static bool IsSupportLogout() => true;
    public static bool IsTailSDKPackage() => true;
    public static bool IsUserCenterVisible() => false;
    public static int GetLoginType() => 0;
    /// <summary>
    /// Empty for every player. The id of the logged-in account comes from GetOpenId.
    /// </summary>
    public static string GetPlayerId() => "";
    public static void ShowUserCenter() { }
    public static void EnterGameComplete(string serverId, string accountId, string roleId) { }

    // Age, real names and play time
    public static int Age() => 18;
    /// <summary>
    /// Agrees with Age, which returns 18. Change the two together, or scripts will get
    /// contradictory answers.
    /// </summary>
    public static bool IsChildren() => false;
    /// <summary>
    /// Verification is reported as needed, but the next two functions report it as finished, so a
    /// script that checks both finds nothing left to do.
    /// </summary>
    public static bool IsNeedRealNameVerify() => true;
    public static bool IsFinishRealNameVerify() => true;
    public static bool IsFinishCertification() => true;
    /// <summary>
    /// No play time is counted, so this stays true however long the session lasts. The status and
    /// type below are constant as well.
    /// </summary>
    public static bool HasRemainderPlayTime() => true;
    public static int GetRemainderPlayTimeLimitStatus() => 0;
    public static string GetRemainderPlayTimeLimitType() => "";
    /// <summary>
    /// The callback gets only a flag. The play time values themselves come from the getters above.
    /// </summary>
    public static void GetRemainderPlayData(Action<bool>? callBack) => callBack?.Invoke(true);
    public static void GetCertificationInfo(Action<bool>? callback) => callback?.Invoke(true);
    /// <summary>
    /// No panel is opened. The callback gets true at once, which matches IsFinishRealNameVerify.
    /// </summary>
    public static void ShowRealNameVerify(Action<bool>? callback) => callback?.Invoke(true);
    public static void SDKShowRealPersonPhonePanel(Action<bool>? callback) => callback?.Invoke(true);
    public static void SDkShowMinorsParentalAuthorizationPanel(Action<bool>? callback) => callback?.Invoke(true);
    /// <summary>
    /// Performs no check of its own and reports true for each call.
    /// </summary>
    public static void CheckRechargeSafe(Action<bool>? callback) => callback?.Invoke(true);
    public static void OpenAgeTips() { }

    // Agreements and permissions
    public static void SDKShowProtocolConfirmView(Action<bool>? callBack) => callBack?.Invoke(true);
    public static void SDKRequestADPermission(Action<bool>? callback) => callback?.Invoke(true);
    /// <summary>
    /// The callback is not called, so a script must not wait for it before it continues.
    /// </summary>
    public static void SDKAgreementUpdate(Action? callback) { }
    /// <summary>
    /// Like SDKAgreementUpdate, this leaves the callback uncalled, so no flag or text is delivered.
    /// </summary>
    public static void GetPolicyCheckPopFlag(Action<bool, string, string>? callback) { }

    // Pages of the privacy policy
    public static void ShowPrivacySpecificationPersonalAccess() { }
    public static void SDKShowPrivacySpecificationPermission() { }
    public static void SDKShowPrivacySpecificationCollection() { }
    public static void SDKShowPrivacySpecificationThirdPartyShare() { }

    // Always returns false, because the store SDK's floating button and customer support are not available.
    public static bool IsSupportSDKFloatView() => false;
    /// <summary>
    /// True means only that the call has ended. No button appears, as IsSupportSDKFloatView tells
    /// the scripts.
    /// </summary>
    public static void SDKShowFloatView(Action<bool>? callback) => callback?.Invoke(true);
    public static void SDKHideFloatView(Action<bool>? callback) => callback?.Invoke(true);
    public static bool IsSupportFeedback() => false;
    public static void OpenFeedback(string serverId, string playerId, string roleId, int level, int amount, int days) { }
    public static void OpenOnlineService(string serviceUrl, string playerId) { }
    public static void OpenVipService(string vipServiceUrl, int serverId, string roleName, int roleId) { }

    // Sharing
    public static bool SDKShareToolInstalled(int sharePlatformType) => false;

    /// <summary>
    /// Nothing is shared and the image data is not read, so it may be null. The callback still gets
    /// true, as it does in the other share functions, although SDKShareToolInstalled returns false.
    /// </summary>
    public static void SDKShareImage(int shareSceneType, string infoStr, byte[]? thumbImageData, byte[]? imageData, Action<bool>? callback) =>
        callback?.Invoke(true);

    public static void SDKShareURL(int shareSceneType, string title, string linkURL, string desc, byte[]? thumbImageData, string infoStr,
        Action<bool>? callback) => callback?.Invoke(true);

    public static void SDKShareMiniProgram(int shareSceneType, string programId, string title, string desc, string url, byte[]? thumbImageData,
        Action<bool>? callback) => callback?.Invoke(true);

    // Communities
    public static bool AddChatGroup(string groupKey) => false;
    public static bool IsGathraInstalled() => false;

    /// <summary>
    /// Reports failure at once and ignores the other arguments. This fits IsGathraInstalled, which
    /// returns false.
    /// </summary>
    public static void GathraBind(string apiUrl, string clubId, string playerToken, string tokenUrl, string inviteCode, Action<bool>? callback) =>
        callback?.Invoke(false);

    /// <summary>
    /// Reports false for any server and club, so scripts see the player as not bound.
    /// </summary>
    public static void GathraQueryBind(string serverId, string clubId, Action<bool>? callback) => callback?.Invoke(false);
    public static void GathraEnterComplete(string apiUrl, string serverId) { }
    public static void OpenGathraWebUrl(string webUrl) { }
    public static void OpenGathraApp(string url) { }

    // Chat filters
    public static void IsBadWords(string words, Action<int, bool>? callback) => callback?.Invoke(0, false);
    /// <summary>
    /// Hands the text back unchanged with code 0: "hello" arrives as (0, "hello"). No word is
    /// masked, in line with IsBadWords, which reports false.
    /// </summary>
    public static void FilterBadWords(string words, Action<int, string>? callback) => callback?.Invoke(0, words);
    /// <summary>
    /// Both numbers are 0 whatever the message, role or level.
    /// </summary>
    public static void CheckChatValid(string msg, string roleId, string roleLevel, Action<int, int>? callBack) => callBack?.Invoke(0, 0);

    // Application updates, push notifications and analytics
    public static void VersionUpdate(Action<bool>? updateCallback) => RequireCallback(updateCallback)(true);
    /// <summary>
    /// Reports false, while VersionUpdate reports true. Both use RequireCallback, so a null
    /// callback throws an ArgumentNullException instead of being ignored.
    /// </summary>
    public static void CheckVersionUpdate(Action<bool>? checkCallback) => RequireCallback(checkCallback)(false);
    public static void RegistrationPushID() { }
    public static void SetAlias(string msg) { }
    public static void SetBadgeNum(int num) { }

    /// <param name="properties">A dictionary or a Lua table.</param>
    public static void HttpDataAnalyses(string eventName, object? properties) { }

    // Instant messages
    public static bool TolvoIMInited => false;
    /// <summary>
    /// Stays false even after LoginTolvim has called back with 0, because no login state is kept.
    /// </summary>
    public static bool TolvoIMLogined => false;
    public static void InitTolvimClient(string key, string secret) { }
    public static void LoginTolvim(string userId, Action<int>? callback) => callback?.Invoke(0);
    public static void LogoutTolvim() { }
    /// <summary>
    /// No room is joined and none is remembered, so joining, leaving and repeating either call all
    /// give 0.
    /// </summary>
    public static void JoinTolvimChatRoom(string roomId, Action<int>? callback) => callback?.Invoke(0);
    public static void LeaveTolvimChatRoom(string roomId, Action<int>? callback) => callback?.Invoke(0);

    /// <summary>
    /// The message is discarded. The callback gets 0 for both the code and the ulong value, so that
    /// value cannot tell messages apart.
    /// </summary>
    public static void SendTolvimTextMessage(string recvId, bool isPrivate, string content, string senderId, string senderName, string serverId,
        string senderAmount, string senderLevel, Action<int, ulong>? callback) => callback?.Invoke(0, 0);

    /// <summary>
    /// Returns the given roomId with the flag, so a callback shared by several rooms can tell which
    /// one the answer is for.
    /// </summary>
    public static void GetTolvimForbidden(string roomId, Action<bool, string>? callback) => callback?.Invoke(false, roomId);
    public static void SetTolvimUserInfo(string roleName, string serverId) { }
}
