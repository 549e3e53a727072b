using System.Security.Cryptography;

namespace Frameward.Game.Shell.Sdk;

/// <summary>
/// Simulates the store SDK for development and tests. All accounts are guest accounts, payments are free, and reports are only kept in memory.
/// </summary>
public sealed class OfflineStoreSdk : IStoreSdk
{
    /// <summary>The maximum number of entries in each queue. Limits the memory use of long-running processes.</summary>
    private const int MaxStoredEntries = 100;

    private IStoreSdkListener? _listener;
    private bool _isReady;
    private int _guestNumber = 1, _lastOrderNumber;

    public enum Outcome
    {
        Success,
        Failure,
        Cancel,
    }

    /// <summary>The result of all subsequent requests.</summary>
    public Outcome SimulatedOutcome { get; set; }

    public bool HasExitDialog { get; set; }

    public int DistributionChannelType { get; set; }

    public Dictionary<string, string> Config { get; } = [];

    /// <summary>The account that is logged in, or null.</summary>
    public StoreAccount? Account { get; private set; }

    public Queue<(StoreOrder Order, PlayerCharacterInfo Role)> Orders { get; } = [];

    public Queue<(PlayerCharacterInfo Role, bool IsCreated)> ReportedCharacters { get; } = [];

    public Queue<(string Name, string Json, string DeviceId)> UploadedEvents { get; } = [];

    public void SetListener(IStoreSdkListener listener) => _listener = listener;

    public void Init()
    {
        _isReady = SimulatedOutcome == Outcome.Success;
        if (_isReady)
            NotifyListener(listener => listener.onInitSuccess());
        else
            NotifyListener(listener => listener.onInitFailed(new StoreError("refused")));
    }

    public void Login()
    {
        if (_isReady && SimulatedOutcome == Outcome.Success)
        {
            StoreAccount user = LogInAsGuest();
            NotifyListener(listener => listener.onLoginSuccess(user));
            return;
        }
        var error = new StoreError(!_isReady ? "not initialised" : SimulatedOutcome == Outcome.Cancel ? "cancelled" : "refused");
        NotifyListener(listener => listener.onLoginFailed(error));
    }

    public void Logout()
    {
        Account = null;
        NotifyListener(listener => listener.onLogoutSuccess());
    }

    /// <summary>Simulates the player switching accounts in the store's UI.</summary>
    public void SwitchAccount()
    {
        _guestNumber++;
        StoreAccount user = LogInAsGuest();
        NotifyListener(listener => listener.onSwitchAccountSuccess(user));
    }

    public void Pay(StoreOrder order, PlayerCharacterInfo role)
    {
        AddEntry(Orders, (order, role));
        var result = new StorePaymentResult($"offline-{++_lastOrderNumber}", order.cpOrderID, order.extrasParams);
        if (Account == null || SimulatedOutcome == Outcome.Failure)
            NotifyListener(listener => listener.onPayFailed(result));
        else if (SimulatedOutcome == Outcome.Cancel)
            NotifyListener(listener => listener.onPayCancel(result));
        else
            NotifyListener(listener => listener.onPaySuccess(result));
    }

    /// <summary>
    /// Simulates the exit dialog. If <see cref="SimulatedOutcome"/> is success, reports that the player has confirmed the exit.
    /// </summary>
    public void ShowExitDialog()
    {
        if (SimulatedOutcome == Outcome.Success)
            NotifyListener(listener => listener.onExitSuccess());
    }

    public void ExitGame() => Application.Quit();

    public string GetConfig(string key) => Config.GetValueOrDefault(key, "");

    public void ReportCharacter(PlayerCharacterInfo role, bool isCreated) => AddEntry(ReportedCharacters, (role, isCreated));

    public void Upload(string eventName, string json, string deviceId) => AddEntry(UploadedEvents, (eventName, json, deviceId));

    private static void AddEntry<T>(Queue<T> entries, T entry)
    {
        if (entries.Count == MaxStoredEntries)
            entries.Dequeue();
        entries.Enqueue(entry);
    }

    private StoreAccount LogInAsGuest() => Account = new StoreAccount($"guest{_guestNumber}", "Guest", RandomNumberGenerator.GetHexString(32, lowercase: true));

    private void NotifyListener(Action<IStoreSdkListener> notification) => MainLoop.Post(() =>
    {
        if (_listener != null)
            notification(_listener);
    });
}
