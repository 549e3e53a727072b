using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.States;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Units.Heroes;

// The hero's weapon. Its type (see WeaponShapeTypesConfig) determines the animation clips.
public partial class BattleHero
{
    private string? m_AniClipPath;
    private string[]? m_IdleAniNames;
    private string[]? m_IdleFlyAniNames;
    private string[]? m_WalkAniNames;
    private string[]? m_RunAniNames;

    /// <summary>Unused. The names of the idle animations for use outside combat.</summary>
    public string[]? m_IdlePeaceAniNames { get; private set; }

    /// <summary>Type of the equipped weapon (see EquipConfig.weaponShapeId). Temporary weapon changes do not affect it.</summary>
    public int m_DefaultWeaponTypeId { get; set; }

    /// <summary>Unused.</summary>
    public int m_DefaultWeaponId { get; set; }

    private bool IsShapeShifted => StateController.HasState(UNIT_S_STATE.ShapeShift);

    public override EquipConfig? GetWeaponConfig() => Weapon?.EquipConfig;
    public override int GetWeaponStrengLv() => Weapon?.StrengLv ?? 0;
    public override int GetWeaponGrowthLv() => Weapon?.GrowthLv ?? 0;

    public override void SetWeaponFashionData(BattleFashionDisplayData data) => m_PlayerData?.WeaponFashionData = data;
    public override BattleFashionDisplayData GetWeaponFashion() => m_PlayerData?.WeaponFashionData ?? default;
    public override bool HasWeaponFashion() => GetWeaponFashion().isInit;

    /// <summary>Returns whether the given weapon uses the hero's weapon skin. Temporary weapons never do.</summary>
    public override bool CanUseWeaponFashion(int weaponId) => HasWeaponFashion() && GetWeaponConfig()?.id == weaponId;

    /// <summary>
    /// Switches the hero's weapon model and animations to the weapon type that a skill requires. The hero keeps this weapon after the skill ends.
    /// </summary>
    public override void ChangeWeaponShapeType(int form)
    {
        // Skills without a weapon shape pass 0.
        var shape = DataManager.GetContainer<WeaponShapeTypesConfig>().GetData(form);
        if (Weapon?.DisplayEquipConfig.weaponShapeId == form || form == 0 && shape == null)
            return;
        SetAnimationSource(form);
        if (shape == null)
        {
            GameLog.LogErrorFormat("No Weapon Shape in config, shapeType: {0}", form);
            return;
        }
        if (DataManager.GetContainer<EquipsConfig>().GetData(shape.equipId) is not { } shown)
        {
            GameLog.LogErrorFormat("No EquipConfigfound, id: {0}", shape.equipId);
            return;
        }
        Weapon?.SetDisplayConfig(shown);
        ResetWeaponAvatar();
    }

    public override void SetAnimationSource(int form)
    {
        if (DataManager.GetContainer<WeaponShapeTypesConfig>().GetDataByForm(form) is not { } shape)
            GameLog.LogErrorFormat("Set Hero Animation Error, Weapon Form Id: {0}", form);
        else if (m_PlayerData is { Sex: not Sex.Man })
            SetAnimationClips(shape.w_aniClipPath, shape.w_idleAnis, shape.w_idlePeaceAnis, shape.w_idleFlyAnis, shape.w_walkAnis, shape.w_runAnis);
        else
            SetAnimationClips(shape.m_aniClipPath, shape.m_idleAnis, shape.m_idlePeaceAnis, shape.m_idleFlyAnis, shape.m_walkAnis, shape.m_runAnis);
    }

    /// <summary>Sets the hero's animation clips to those of the given job. A weapon can replace them later.</summary>
    public void SetJobAnimation(int jobId)
    {
        if (DataManager.GetContainer<JobsConfig>().GetData(jobId) is { } job)
            SetAnimationClips(job.aniClipPath, job.idleAniNames, job.idlePeaceAniNames, job.idleFlyAniNames, job.walkAniNames, job.runAniNames);
        else
            GameLog.LogErrorFormat("SetJobAnimation Error: {0}", jobId);
    }

    public override string? GetBaseAnimClipName(string aniState) => aniState switch
    {
        "action_idle" or "action_run" or "action_walk" when IsShapeShifted => "",
        "action_idle" => GetRandomClipPath(IsAboveBirthY() ? m_IdleFlyAniNames : m_IdleAniNames),
        "action_run" => GetRandomClipPath(m_RunAniNames),
        "action_walk" => GetRandomClipPath(m_WalkAniNames),
        _ => ClipPaths.GetPath(m_AniClipPath ?? "", base.GetBaseAnimClipName(aniState)),
    };

    public override string GetBaseAnimClipPath() => IsShapeShifted ? "" : m_AniClipPath ?? "";

    /// <summary>Selects the animation clips for the hero's weapon. Gives an unarmed hero the default weapon of its job.</summary>
    private void CheckWeapon(PlayerData player)
    {
        if (Weapon != null)
        {
            m_DefaultWeaponTypeId = Weapon.EquipConfig.weaponShapeId;
            SetAnimationSource(m_DefaultWeaponTypeId);
            return;
        }
        if (DataManager.GetContainer<EquipsConfig>().GetData(JobConfig?.weaponEquipId ?? 0) is not { } row
            || EquipData.CreateWithoutAttributes(row.id) is not { } weapon)
            return;
        player.Equips.Add(weapon);
        Weapon = new BattleEquip(this, weapon);
        AddEquipment(Weapon, false);
        SetAnimationSource(row.weaponShapeId);
        ResetWeaponAvatar();
    }

    private void SetAnimationClips(string? folder, string[]? idle, string[]? peace, string[]? fly, string[]? walk, string[]? run) =>
        (m_AniClipPath, m_IdleAniNames, m_IdlePeaceAniNames, m_IdleFlyAniNames, m_WalkAniNames, m_RunAniNames) = (folder, idle, peace, fly, walk, run);
}
