using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Buffs;
using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Battle.Units;

// What the actor wears.
public partial class BattleActor
{
    public List<BattleEquip> Equips { get; } = [];

    /// <summary>How many of them are holy.</summary>
    public int HolyEquipCount { get; protected set; }

    /// <summary>One of <see cref="Equips"/>, or null.</summary>
    public BattleEquip? Weapon { get; protected set; }

    public BattleTitle? Title { get; protected set; }

    /// <summary>Names of the unit timers that will take a borrowed weapon back.</summary>
    public List<string> m_EquipAvatarChangeList { get; } = [];

    /// <summary>The equipment that is shown for a while in place of the weapon.</summary>
    public int CurTimeWeaponChangeId { get; set; }

    public bool IsContainsWeaponTimeChange() => m_EquipAvatarChangeList.Count > 0;

    public virtual EquipConfig? GetWeaponConfig() => null;
    public virtual int GetWeaponStrengLv() => 0;
    public virtual int GetWeaponGrowthLv() => 0;

    /// <summary>Shows the weapon that the actor wears, or none.</summary>
    public virtual void ResetWeaponAvatar() => ShowWeapon(Weapon?.DisplayEquipConfig);

    /// <summary>Gives the weapon another shape, and the actor the clips that go with it.</summary>
    public virtual void ChangeWeaponShapeType(int form) => SetAnimationSource(form);

    public virtual void SetAnimationSource(int form)
    {
    }

    /// <summary>Lets the worn weapon come back after so many ms.</summary>
    public virtual void RecoverWeaponWithTime(int time)
    {
    }

    /// <summary>Shows the worn weapon again at once, whatever was borrowed.</summary>
    public void ClearWeaponAvatarTimerKey()
    {
        if (!IsContainsWeaponTimeChange())
            return;
        foreach (string timer in m_EquipAvatarChangeList)
            TimerController.Destroy(timer);
        m_EquipAvatarChangeList.Clear();
        ShowWeapon(GetWeaponConfig());
    }

    /// <summary>Null takes a borrowed weapon out of the hands of an actor that has none.</summary>
    internal void ShowWeapon(EquipConfig? weapon) =>
        Avatar.RefreshWeapon(weapon?.id ?? 0, weapon?.weaponLocate ?? 0, GetWeaponStrengLv(), GetWeaponGrowthLv());

    public virtual void ApplyLevelBuffs()
    {
    }

    private void DisposeAttributeSources()
    {
        Title?.Dispose();
        Title = null;
        foreach (var equip in Equips)
            equip.Dispose();
        Equips.Clear();
        Weapon = null;
        HolyEquipCount = 0;
    }

    /// <summary>A buff that the actor gives itself outside of any skill, for the time of its row; 0 is none.</summary>
    protected void AddSelfBuff(int buffId)
    {
        if (buffId != 0)
            BuffControl.TryAddBuff(buffId, 0, 0, this, this, false, null);
    }
}
