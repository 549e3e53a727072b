using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Helpers;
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

    /// <summary>Temporary weapons and the timers that end them, newest last.</summary>
    public List<(string Timer, EquipConfig Weapon)> m_EquipAvatarChangeList { get; } = [];

    /// <summary>Id of the weapon of the newest temporary weapon change that is still running, or 0.</summary>
    public int CurTimeWeaponChangeId => m_EquipAvatarChangeList is [.., var newest] ? newest.Weapon.id : 0;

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

    /// <summary>Registers a temporary weapon change that ends after the given time in ms. The caller shows the weapon. If the time is 0, does nothing.</summary>
    public virtual void RecoverWeaponWithTime(int time, EquipConfig weapon)
    {
        if (time == 0)
            return;
        string key = $"WeaponAvatarChange_{BattleHelper.GenBundleHash()}";
        m_EquipAvatarChangeList.Add((key, weapon));
        TimerController.AddTimer(key, time, _ =>
        {
            m_EquipAvatarChangeList.RemoveAll(change => change.Timer == key);
            RestoreWeapon();
            CheckAnimationSourceCheck();
        });
    }

    /// <summary>
    /// Shows the weapon of the newest temporary change that is still running, or the equipped weapon if there is none. Also selects its animation clips.
    /// </summary>
    internal void RestoreWeapon()
    {
        var weapon = m_EquipAvatarChangeList is [.., var newest] ? newest.Weapon : GetWeaponConfig();
        ShowWeapon(weapon);
        if (weapon == null)
            return;
        Weapon?.SetDisplayConfig(weapon);
        SetAnimationSource(weapon.weaponShapeId);
    }

    /// <summary>Ends all temporary weapon changes immediately.</summary>
    public void ClearWeaponAvatarTimerKey()
    {
        if (!IsContainsWeaponTimeChange())
            return;
        foreach (var (timer, _) in m_EquipAvatarChangeList)
            TimerController.Destroy(timer);
        m_EquipAvatarChangeList.Clear();
        RestoreWeapon();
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
