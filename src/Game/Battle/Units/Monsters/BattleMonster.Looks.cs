namespace Frameward.Game.Battle.Units.Monsters;

// Whose look the monster wears, and which weapon. Their timers draw from the battle's counter, so they run with and without a window.
public partial class BattleMonster
{
    private readonly List<string> m_IdAvatarChangeList = [];
    private EquipConfig? m_DefaultEquipConfig;

    /// <summary>The monster whose model, name and clips are shown.</summary>
    private MonsterConfig _look = null!;

    public int m_CurDisplayId => _look.id;
    public int m_SourceDisplayId => Config.id;

    /// <summary>Battle scripts switch the effects of an invisible monster off.</summary>
    public bool IsInvMonsterEffEnable { get; set; } = true;

    public override EquipConfig? GetWeaponConfig() => m_DefaultEquipConfig;

    /// <summary>Takes the look of another monster; false when it has that look, or there is no such monster.</summary>
    public bool ChangeDisplay(int monsterId)
    {
        if (monsterId == m_CurDisplayId || DataManager.GetContainer<MonstersConfig>().GetData(monsterId) is not { } look)
            return false;
        Avatar.ResetMonsterAvatar(look);
        AniController?.Reset();
        ShowLook(look);
        _look = look;
        return true;
    }

    /// <summary>The same for so many ms, or with 0 for good. Then the look before it comes back, or the monster's own.</summary>
    public void ChangeDisplay(int monsterId, int duration, bool isRestoreToSource)
    {
        int backTo = isRestoreToSource ? m_SourceDisplayId : m_CurDisplayId;
        if (!ChangeDisplay(monsterId) || duration == 0)
            return;
        string key = $"IdAvatarChange_{BattleHelper.GenBundleHash()}";
        m_IdAvatarChangeList.Add(key);
        TimerController.AddTimer(key, duration, _ =>
        {
            ChangeDisplay(backTo);
            m_IdAvatarChangeList.Remove(key);
        });
    }

    public void ClearIdAvatarChangeTimer()
    {
        foreach (string key in m_IdAvatarChangeList)
            TimerController.Destroy(key);
    }

    public override void RecoverWeaponWithTime(int time)
    {
        if (time == 0 || m_DefaultEquipConfig is not { } weapon)
            return;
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

    private void CreateAvatar()
    {
        _look = Config;
        if (Config.weaponLocator != 0)
            m_DefaultEquipConfig = DataManager.GetContainer<EquipsConfig>().GetData(Config.weaponLocator);
        Avatar.Create(Config, CurScene.MonsterNode!);
        CreateWeapon();
    }

    private void CreateWeapon() => BattleHelper.RefreshWeapon(this, m_DefaultEquipConfig, 0, 0);
}
