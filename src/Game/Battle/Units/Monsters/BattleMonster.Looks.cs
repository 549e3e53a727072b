using Frameward.Game.Battle.Helpers;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Units.Monsters;

// Whose look the monster wears, and which weapon. Their timers draw from the battle's counter, so they run with and without a window.
public partial class BattleMonster
{
    private const string RemoveWeaponTimer = "EmptyHands";

    private readonly List<string> m_IdAvatarChangeList = [];

    /// <summary>The looks that it has for a while, with the timers that end them, the newest last.</summary>
    private readonly List<(string Timer, MonsterConfig Look)> _temporaryDisplays = [];

    /// <summary>The look below the borrowed ones.</summary>
    private MonsterConfig _permanentDisplay = null!;

    /// <summary>The monster whose model, name, weapon and clips are shown.</summary>
    private MonsterConfig _currentDisplay = null!;

    private EquipConfig? m_DefaultEquipConfig;

    public int m_CurDisplayId => _currentDisplay.id;
    public int m_SourceDisplayId => Config.id;

    /// <summary>Battle scripts switch the effects of an invisible monster off.</summary>
    public bool IsInvMonsterEffEnable { get; set; } = true;

    public override EquipConfig? GetWeaponConfig() => m_DefaultEquipConfig;

    /// <summary>Takes the look of another monster for good; false when it has that look already, or there is no such monster.</summary>
    public bool ChangeDisplay(int monsterId)
    {
        if (FindNewDisplay(monsterId) is not { } display)
            return false;
        SetPermanentDisplay(display);
        return true;
    }

    /// <summary>The same for so many ms, or with 0 for good. Then the look before it comes back, or the monster's own.</summary>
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
            // Nothing but looks: it takes no number from the battle's counter.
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

    /// <summary>A look that it only borrows can still be taken: for good, or for longer.</summary>
    private MonsterConfig? FindNewDisplay(int monsterId) =>
        monsterId == m_CurDisplayId && _temporaryDisplays.Count == 0 ? null : DataManager.GetContainer<MonstersConfig>().GetData(monsterId);

    /// <summary>Borrowed looks end with it.</summary>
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
