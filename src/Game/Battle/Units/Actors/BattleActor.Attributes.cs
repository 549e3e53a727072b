using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Buffs;
using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Battle.Units;

// Equipment of an actor.
public partial class BattleActor
{
    public List<BattleEquip> Equips { get; } = [];

    /// <summary>The number of holy equipment pieces in <see cref="Equips"/>.</summary>
    public int HolyEquipCount { get; protected set; }

    /// <summary>The weapon in <see cref="Equips"/>, or null.</summary>
    public BattleEquip? Weapon { get; protected set; }

    public BattleTitle? Title { get; protected set; }

    /// <summary>Names of the timers that end temporary weapon changes.</summary>
    public List<string> m_EquipAvatarChangeList { get; } = [];

    /// <summary>Id of the weapon shown by the most recent temporary weapon change. Not reset when the change ends.</summary>
    public int CurTimeWeaponChangeId { get; set; }

    public bool IsContainsWeaponTimeChange() => m_EquipAvatarChangeList.Count > 0;

    /// <summary>Returns a hero's equipped weapon, or the weapon of a monster's current appearance. Ignores temporary weapon changes.</summary>
    public virtual EquipConfig? GetWeaponConfig() => null;
    public virtual int GetWeaponStrengLv() => 0;
    public virtual int GetWeaponGrowthLv() => 0;

    /// <summary>Shows the equipped weapon. If a skill has changed the weapon's appearance, the change is kept.</summary>
    public virtual void ResetWeaponAvatar() => ShowWeapon(Weapon?.DisplayEquipConfig);

    /// <summary>Switches the weapon to the given form and selects the matching animation clips.</summary>
    public virtual void ChangeWeaponShapeType(int form) => SetAnimationSource(form);

    public virtual void SetAnimationSource(int form)
    {
    }

    /// <summary>Ends a temporary weapon change after the given time in ms.</summary>
    public virtual void RecoverWeaponWithTime(int time)
    {
    }

    /// <summary>Ends all temporary weapon changes immediately.</summary>
    public void ClearWeaponAvatarTimerKey()
    {
        if (!IsContainsWeaponTimeChange())
            return;
        foreach (string timer in m_EquipAvatarChangeList)
            TimerController.Destroy(timer);
        m_EquipAvatarChangeList.Clear();
        ShowWeapon(GetWeaponConfig());
    }

    /// <summary>Displays a weapon. Null removes the displayed weapon.</summary>
    internal void ShowWeapon(EquipConfig? weapon) =>
        Avatar.RefreshWeapon(weapon?.id ?? 0, weapon?.weaponLocate ?? 0, GetWeaponStrengLv(), GetWeaponGrowthLv());

    /// <summary>Applies the buffs that the server and the current stage grant to the actor. Unrelated to the actor's own level.</summary>
    public virtual void ApplyLevelBuffs()
    {
    }

    private void DisposeEquipmentAndTitle()
    {
        Title?.Dispose();
        Title = null;
        foreach (var equip in Equips)
            equip.Dispose();
        Equips.Clear();
        Weapon = null;
        HolyEquipCount = 0;
    }

    /// <summary>Applies a buff with the actor itself as the caster. Id 0 is ignored.</summary>
    protected void AddSelfBuff(int buffId)
    {
        if (buffId != 0)
            BuffControl.TryAddBuff(buffId, 0, 0, this, this, false, null);
    }
}
