using Frameward.Game.Battle.Helpers;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Units.Monsters;

// Displayed appearance and weapon of a monster. The timers also run in headless mode, because they take ids from a counter of the simulation.
public partial class BattleMonster
{
    private const string RemoveWeaponTimer = "EmptyHands";

    private readonly List<string> m_IdAvatarChangeList = [];

    /// <summary>Temporary appearances and the timers that end them, newest last.</summary>
    private readonly List<(string Timer, MonsterConfig Look)> _temporaryDisplays = [];

    /// <summary>The appearance that is used without a temporary one.</summary>
    private MonsterConfig _permanentDisplay = null!;

    /// <summary>Configuration of the monster whose model, name, weapon and clips are displayed.</summary>
    private MonsterConfig _currentDisplay = null!;

    private EquipConfig? m_DefaultEquipConfig;

    public int m_CurDisplayId => _currentDisplay.id;
    public int m_SourceDisplayId => Config.id;

    /// <summary>Whether the effects of an invisible monster are displayed. Scripts can disable them.</summary>
    public bool IsInvMonsterEffEnable { get; set; } = true;

    public override EquipConfig? GetWeaponConfig() => m_DefaultEquipConfig;

    /// <summary>Permanently changes the appearance to that of another monster. Returns false if it is already displayed or does not exist.</summary>
    public bool ChangeDisplay(int monsterId)
    {
        if (FindNewDisplay(monsterId) is not { } display)
            return false;
        SetPermanentDisplay(display);
        return true;
    }

    /// <summary>
    /// Changes the appearance for the given time in ms, or permanently if the time is 0. Afterwards, either the monster's own appearance or the previous one is
    /// restored.
    /// </summary>
    public void ChangeDisplay(int monsterId, int duration, bool isRestoreToSource)
    {
        if (duration == 0)
        {
            ChangeDisplay(monsterId);
            return;
        }
        if (FindNewDisplay(monsterId) is not { } display)
            return;
        string key = $"IdAvatarChange_{BattleHelper.GenBundleHash()}";
        m_IdAvatarChangeList.Add(key);
        _temporaryDisplays.Add((key, display));
        ApplyDisplay(display);
        TimerController.AddTimer(key, duration, _ =>
        {
            m_IdAvatarChangeList.Remove(key);
            if (_temporaryDisplays.RemoveAll(entry => entry.Timer == key) == 0)
                return;
            if (isRestoreToSource)
                SetPermanentDisplay(Config);
            else
                ApplyDisplay(_temporaryDisplays is [.., var newest] ? newest.Look : _permanentDisplay);
        });
    }

    public void ClearIdAvatarChangeTimer()
    {
        foreach (string key in m_IdAvatarChangeList)
            TimerController.Destroy(key);
        m_IdAvatarChangeList.Clear();
    }

    public override void RecoverWeaponWithTime(int time)
    {
        if (time == 0)
            return;
        if (GetDisplayWeapon(Config) is not { } weapon)
        {
            // This only affects the display, so it must not take an id from the counter of the simulation.
            TimerController.AddTimer(RemoveWeaponTimer, time, _ => CreateWeapon());
            return;
        }
        string key = $"WeaponAvatarChange_{BattleHelper.GenBundleHash()}";
        m_EquipAvatarChangeList.Add(key);
        TimerController.AddTimer(key, time, _ =>
        {
            m_EquipAvatarChangeList.Remove(key);
            CreateWeapon();
            SetAnimationSource(weapon.weaponShapeId);
            CheckAnimationSourceCheck();
        });
    }

    private static EquipConfig? GetDisplayWeapon(MonsterConfig display) =>
        display.weaponLocator == 0 ? null : DataManager.GetContainer<EquipsConfig>().GetData(display.weaponLocator);

    /// <summary>
    /// Returns the configuration of another monster, or null if it is already displayed. A temporary appearance can be set again to extend it.
    /// </summary>
    private MonsterConfig? FindNewDisplay(int monsterId) =>
        monsterId == m_CurDisplayId && _temporaryDisplays.Count == 0 ? null : DataManager.GetContainer<MonstersConfig>().GetData(monsterId);

    /// <summary>Sets the permanent appearance and ends all temporary ones.</summary>
    private void SetPermanentDisplay(MonsterConfig display)
    {
        _permanentDisplay = display;
        _temporaryDisplays.Clear();
        ApplyDisplay(display);
    }

    private void ApplyDisplay(MonsterConfig display)
    {
        if (display.id == m_CurDisplayId)
            return;
        _currentDisplay = display;
        m_DefaultEquipConfig = GetDisplayWeapon(display);
        Avatar.ResetMonsterAvatar(display);
        AniController?.Reset();
        CreateWeapon();
        UpdateDisplayHud(display);
        BuffController.ChangeAvatar();
    }

    private void CreateAvatar()
    {
        _currentDisplay = _permanentDisplay = Config;
        m_DefaultEquipConfig = GetDisplayWeapon(Config);
        Avatar.Create(Config, CurScene.MonsterNode!);
        CreateWeapon();
    }

    private void CreateWeapon() => ShowWeapon(m_DefaultEquipConfig);
}
