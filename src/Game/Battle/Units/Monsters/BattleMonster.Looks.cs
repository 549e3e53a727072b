using Frameward.Game.Battle.Helpers;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Units.Monsters;

// The monster's appearance and weapon. Temporary changes are applied even in headless mode, because they consume ids from a counter shared with the simulation.
public partial class BattleMonster
{
    private const string RestoreWeaponTimerName = "EmptyHands";

    private readonly List<string> m_IdAvatarChangeList = [];

    /// <summary>Temporary appearances and the timers that end them, newest last.</summary>
    private readonly List<(string Timer, MonsterConfig Look)> _temporaryAppearances = [];

    /// <summary>Appearance of the monster without temporary changes.</summary>
    private MonsterConfig _permanentAppearance = null!;

    /// <summary>The config that determines the current model, name, weapon and animation clips. May be another monster's config.</summary>
    private MonsterConfig _currentAppearance = null!;

    private EquipConfig? m_DefaultEquipConfig;

    public int m_CurDisplayId => _currentAppearance.id;
    public int m_SourceDisplayId => Config.id;

    /// <summary>Unused. Scripts can set this value, but it has no effect.</summary>
    public bool IsInvMonsterEffEnable { get; set; } = true;

    /// <summary>Returns the weapon of the monster's current appearance, or null. Ignores weapons that a skill displays temporarily.</summary>
    public override EquipConfig? GetWeaponConfig() => m_DefaultEquipConfig;

    /// <summary>Permanently gives the monster the appearance of another monster. Returns false if nothing has changed.</summary>
    public bool ChangeDisplay(int monsterId)
    {
        if (FindNewAppearance(monsterId) is not { } appearance)
            return false;
        SetPermanentAppearance(appearance);
        return true;
    }

    /// <summary>
    /// Changes the appearance for the given time in ms (0 = permanently). After that time, the monster reverts to its previous appearance, or to its original
    /// one if isRestoreToSource is true.
    /// </summary>
    public void ChangeDisplay(int monsterId, int duration, bool isRestoreToSource)
    {
        if (duration == 0)
        {
            ChangeDisplay(monsterId);
            return;
        }
        if (FindNewAppearance(monsterId) is not { } appearance)
            return;
        string key = $"IdAvatarChange_{BattleHelper.GenBundleHash()}";
        m_IdAvatarChangeList.Add(key);
        _temporaryAppearances.Add((key, appearance));
        ApplyAppearance(appearance);
        TimerController.AddTimer(key, duration, _ =>
        {
            m_IdAvatarChangeList.Remove(key);
            if (_temporaryAppearances.RemoveAll(entry => entry.Timer == key) == 0)
                return;
            if (isRestoreToSource)
                SetPermanentAppearance(Config);
            else
                ApplyAppearance(_temporaryAppearances is [.., var newest] ? newest.Look : _permanentAppearance);
        });
    }

    public void ClearIdAvatarChangeTimer()
    {
        foreach (string key in m_IdAvatarChangeList)
            TimerController.Destroy(key);
        m_IdAvatarChangeList.Clear();
    }

    public override void RecoverWeaponWithTime(int time, EquipConfig weapon)
    {
        // Use a fixed name for the timer, because generating a name would increment an id counter that affects the simulation.
        if (time != 0 && GetAppearanceWeapon(Config) == null)
            TimerController.AddTimer(RestoreWeaponTimerName, time, _ => CreateWeapon());
        else
            base.RecoverWeaponWithTime(time, weapon);
    }

    private static EquipConfig? GetAppearanceWeapon(MonsterConfig appearance) =>
        appearance.weaponLocator == 0 ? null : DataManager.GetContainer<EquipsConfig>().GetData(appearance.weaponLocator);

    /// <summary>
    /// Returns the configuration of the monster whose appearance this unit should take on. Returns null if that monster does not exist or if the unit's
    /// appearance would not change.
    /// </summary>
    private MonsterConfig? FindNewAppearance(int monsterId) =>
        monsterId == m_CurDisplayId && _temporaryAppearances.Count == 0 ? null : DataManager.GetContainer<MonstersConfig>().GetData(monsterId);

    /// <summary>Sets the permanent appearance and ends all temporary ones.</summary>
    private void SetPermanentAppearance(MonsterConfig appearance)
    {
        _permanentAppearance = appearance;
        _temporaryAppearances.Clear();
        ApplyAppearance(appearance);
    }

    private void ApplyAppearance(MonsterConfig appearance)
    {
        if (appearance.id == m_CurDisplayId)
            return;
        _currentAppearance = appearance;
        m_DefaultEquipConfig = GetAppearanceWeapon(appearance);
        Avatar.ResetMonsterAvatar(appearance);
        AniController?.Reset();
        CheckAnimationSourceCheck(); // the new model may need other clips for idling and running
        CreateWeapon();
        UpdateHudForAppearance(appearance);
        BuffController.ChangeAvatar();
    }

    private void CreateAvatar()
    {
        _currentAppearance = _permanentAppearance = Config;
        m_DefaultEquipConfig = GetAppearanceWeapon(Config);
        Avatar.Create(Config, CurScene.MonsterNode!);
        CreateWeapon();
    }

    private void CreateWeapon() => ShowWeapon(m_DefaultEquipConfig);
}
