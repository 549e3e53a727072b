/*
 * Answers channel requests locally, with the result chosen by Answer at the moment of the request.
 * State such as User and the queues changes at once, while the listener hears of it later through
 * Tell, which posts to the main loop. Login succeeds only after a successful Init, and Pay only
 * while a user is logged in.
 */
using System.Security.Cryptography;

namespace Frameward.Game.Shell.Sdk;

/// <summary>A channel without a store behind it: its accounts are guests, it charges nothing, and what it is told stays in memory.</summary>
public sealed class OfflineChannel : IChannel
{
    /// <summary>Of each kind. A server reports battles for weeks.</summary>
    private const int MostKept = 100;

    private IChannelListener? _listener;
    private bool _isReady;
    /// <summary>
    /// The guest number rises only in SwitchAccount, so logging out and in again returns the same
    /// uid with a new token. The order number rises for failed and cancelled payments too.
    /// </summary>
    private int _guest = 1, _lastOrder;

    public enum Outcome
    {
        /// <summary>
        /// Being the first value, this is the default of Answer, so requests succeed unless told
        /// otherwise.
        /// </summary>
        Success,
        Failure,
        Cancel,
    }

    /// <summary>How the requests from now on end.</summary>
    public Outcome Answer { get; set; }

    public bool HasExitDialog { get; set; }

    public int ParentChannelType { get; set; }

    public Dictionary<string, string> Config { get; } = [];

    /// <summary>Who is logged in.</summary>
    public ChannelUser? User { get; private set; }

    public Queue<(ChannelOrder Order, ChannelRole Role)> Orders { get; } = [];

    public Queue<(ChannelRole Role, bool IsCreated)> Roles { get; } = [];

    public Queue<(string Name, string Json, string DeviceId)> Events { get; } = [];

    public void SetListener(IChannelListener listener) => _listener = listener;

    public void Init()
    {
        // Cancel counts as a refusal here, and a later Init that fails makes Login fail again.
        _isReady = Answer == Outcome.Success;
        if (_isReady)
            Tell(listener => listener.onInitSuccess());
        else
            Tell(listener => listener.onInitFailed(new ChannelError("refused")));
    }

    public void Login()
    {
        if (_isReady && Answer == Outcome.Success)
        {
            ChannelUser user = LogGuestIn();
            Tell(listener => listener.onLoginSuccess(user));
            return;
        }
        var error = new ChannelError(!_isReady ? "not initialised" : Answer == Outcome.Cancel ? "cancelled" : "refused");
        Tell(listener => listener.onLoginFailed(error));
    }

    public void Logout()
    {
        User = null;
        Tell(listener => listener.onLogoutSuccess());
    }

    /// <summary>As if the player had chosen another account in the channel's screens.</summary>
    public void SwitchAccount()
    {
        // Neither Answer nor a missing Init prevents the switch: guest1 becomes guest2 regardless.
        _guest++;
        ChannelUser user = LogGuestIn();
        Tell(listener => listener.onSwitchAccountSuccess(user));
    }

    public void Pay(ChannelOrder order, ChannelRole role)
    {
        // The order is recorded before the outcome is decided, so the queue also contains payments
        // that fail or are cancelled.
        Keep(Orders, (order, role));
        var result = new ChannelPayResult($"offline-{++_lastOrder}", order.cpOrderID, order.extrasParams);
        if (User == null || Answer == Outcome.Failure)
            Tell(listener => listener.onPayFailed(result));
        else if (Answer == Outcome.Cancel)
            Tell(listener => listener.onPayCancel(result));
        else
            Tell(listener => listener.onPaySuccess(result));
    }

    /// <summary>A player who stays is no news.</summary>
    public void ShowExitDialog()
    {
        if (Answer == Outcome.Success)
            Tell(listener => listener.onExitSuccess());
    }

    public void ExitGame() => Application.Quit();

    public string GetConfig(string key) => Config.GetValueOrDefault(key, "");

    public void ReportRole(ChannelRole role, bool isCreated) => Keep(Roles, (role, isCreated));

    public void Upload(string eventName, string json, string deviceId) => Keep(Events, (eventName, json, deviceId));

    private static void Keep<T>(Queue<T> kept, T entry)
    {
        // At 100 entries the oldest makes room for the new one.
        if (kept.Count == MostKept)
            kept.Dequeue();
        kept.Enqueue(entry);
    }

    private ChannelUser LogGuestIn() => User = new ChannelUser($"guest{_guest}", "Guest", RandomNumberGenerator.GetHexString(32, lowercase: true));

    private void Tell(Action<IChannelListener> news) => MainLoop.Post(() =>
    {
        // The listener is looked up on delivery, not on request. Without one, the news is dropped.
        if (_listener != null)
            news(_listener);
    });
}
