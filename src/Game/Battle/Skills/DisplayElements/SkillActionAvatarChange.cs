using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>
/// Changes the weapon of the caster, or the model of a monster. Also runs on headless clients, because the weapon can change animation lengths that affect the
/// simulation.
/// </summary>
public sealed class SkillActionAvatarChange : SkillAction<SkillActionAvatarData>
{
    private const int DualWieldWeaponPlacement = 2;

    private readonly List<AnimationPlayer> weaponAnimatorList = [];

    public override void StartAction(int frameIndex)
    {
        weaponAnimatorList.Clear();
        if (m_Data.sourceType == AvatarSourceType.Monster)
            (m_Actor as BattleMonster)?.ChangeDisplay(m_Data.configId, m_Data.duration, m_Data.isRestoreSourceId);
        else if (m_Data.sourceType == AvatarSourceType.Equip && FindEquipConfig(m_Data.configId) is { weaponType: not 0 } weapon)
            ChangeWeapon(weapon);
    }

    public override void DoAction(int frameIndex) => SetWeaponAnimationSpeed(m_PlaySpeed);
    public override void PauseAction(int frameIndex) => SetWeaponAnimationSpeed(0);
    public override void ResumeAction(int frameIndex) => SetWeaponAnimationSpeed(m_PlaySpeed);

    public override void EndAction(int frameIndex)
    {
        weaponAnimatorList.Clear();
        if (m_Data.sourceType == AvatarSourceType.Equip && !m_Data.isUseTime)
            m_Actor.RestoreWeapon();
    }

    public override void BreakAction(int frameIndex) => EndAction(frameIndex);

    private static EquipConfig? FindEquipConfig(int id) => id == 0 ? null : DataManager.GetContainer<EquipsConfig>().GetData(id);

    private void ChangeWeapon(EquipConfig weapon)
    {
        BattleHelper.RefreshWeapon(m_Actor, weapon, 0, 0);
        SetUpWeaponAnimation(m_Actor.Avatar.Model.MainWeapon, true);
        SetUpWeaponAnimation(m_Actor.Avatar.Model.SubWeapon, weapon.weaponLocate == DualWieldWeaponPlacement);
        if (!m_Data.isUseTime)
            return;
        m_Actor.SetAnimationSource(weapon.weaponShapeId);
        m_Actor.RecoverWeaponWithTime(m_Data.duration, weapon);
    }

    private void SetUpWeaponAnimation(SceneObject? model, bool shouldSetClip)
    {
        if (model == null)
            return;
        if (shouldSetClip && m_Data.animClip != null)
            BattleHelper.RefreshAnimator(model, ResourcesManager.Instance.LoadAnimClip(m_Data.animClip));
        if (model.Get<AnimationPlayer>() is { } player)
            weaponAnimatorList.Add(player);
    }

    private void SetWeaponAnimationSpeed(float speed)
    {
        foreach (var player in weaponAnimatorList)
            player.Speed = speed;
    }
}

public sealed class SkillActionAvatarData(SkillActionAvatarItem item) : ISkillActionData
{
    public readonly AvatarSourceType sourceType = item.source;
    public readonly int configId = item.configId;
    public readonly int duration = item.durationTime;
    /// <summary>
    /// Whether the monster reverts to its original model when the model change ends. If false, the monster reverts to its previous model, which may differ from
    /// the original model.
    /// </summary>
    public readonly bool isRestoreSourceId = item.isRestoreSourceMonsterId;
    public readonly bool isUseTime = item.isUseTime;

    /// <summary>The path of the weapon animation, or null. Do not store the clip itself, because its asset is unloaded after the battle.</summary>
    public readonly string? animClip =
        string.IsNullOrEmpty(item.animName) || item.animName.Equals("none", StringComparison.OrdinalIgnoreCase) ? null : $"{item.animFolder}/{item.animName}";
}
