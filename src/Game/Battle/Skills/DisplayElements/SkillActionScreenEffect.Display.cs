using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>Moves the camera, changes its settings or its target, or replaces the scene with a black background.</summary>
public sealed class SkillActionScreenEffect : SkillAction<SkillActionScreenEffectData>
{
    private bool m_IsStart;
    /// <summary>-1 if the camera offsets are mirrored along the x axis, otherwise 1.</summary>
    private int ownerDirection = 1;
    private SceneObject? m_ReplaceScene;

    private static IBattleCameraControl Camera => BattleView.Camera;

    public override void StartAction(int frameIndex)
    {
        if (!BattleView.IsShown || !m_Data.isNotMainActorEffective && !m_Actor.IsMainActor())
            return;
        // The element may be restarted before it has ended, so revert its previous changes first.
        ResetState();
        m_IsStart = true;
        switch (m_Data.type)
        {
            case SCREEN_EFFECT_TYPE.Fixoffset:
                AcquireCamera(CameraFollowType.Free);
                break;
            case SCREEN_EFFECT_TYPE.TargetOffset:
                AcquireCamera(CameraFollowType.EffectLimit);
                break;
            case SCREEN_EFFECT_TYPE.BlackScene:
                m_IsStart = TryReplaceBackground();
                break;
            case SCREEN_EFFECT_TYPE.CameraParamModify:
                Camera.SetHeight(m_Data.cameraHeight);
                Camera.SetAngle(m_Data.cameraAngle);
                Camera.SetDistance(m_Data.cameraDistance);
                Camera.SetFOV(m_Data.cameraFOV);
                break;
            case SCREEN_EFFECT_TYPE.TargetPosition:
                m_IsStart = TryFocusCameraOnPosition();
                break;
            case SCREEN_EFFECT_TYPE.TargetMatter:
                m_IsStart = TryFollowUnitWithCamera();
                break;
        }
    }

    public override void DoAction(int frameIndex)
    {
        int entry = frameIndex - m_Data.startFrame;
        if (!m_IsStart || m_Data.type is not (SCREEN_EFFECT_TYPE.Fixoffset or SCREEN_EFFECT_TYPE.TargetOffset) || (uint)entry >= m_Data.offset.Length)
            return;
        if (m_Data.offset[entry] is not [var x, var y, var z])
            LogConfigError();
        else if (m_Data.type == SCREEN_EFFECT_TYPE.Fixoffset)
            Camera.AddPosition(new Vec3(x * ownerDirection, y, z));
        else
            Camera.AddEffectLimitOffset(new Vec3(x * ownerDirection, y, z));
    }

    // Reverts the changes to the camera and the scene, except for the offsets of a TargetOffset effect. The camera keeps these offsets until the local hero's
    // cast ends.
    public override void ResetState()
    {
        if (m_IsStart)
            RevertScreenEffect();
        m_IsStart = false;
        ownerDirection = 1;
        m_ReplaceScene?.Destroy();
        m_ReplaceScene = null;
    }

    private static void LogConfigError() => GameLog.LogError("SCREEN_EFFECT_TYPE config error!");

    private void RevertScreenEffect()
    {
        switch (m_Data.type)
        {
            case SCREEN_EFFECT_TYPE.Fixoffset or SCREEN_EFFECT_TYPE.TargetOffset:
                Camera.MinusFreeReference();
                break;
            case SCREEN_EFFECT_TYPE.BlackScene:
                Camera.ApplySkillActionBlackScreen(false, m_Data.isSetBgSp, null);
                break;
            case SCREEN_EFFECT_TYPE.CameraParamModify:
                Camera.ResetConfigData();
                break;
            case SCREEN_EFFECT_TYPE.TargetPosition:
                Camera.ReleaseFollowPosition();
                break;
            case SCREEN_EFFECT_TYPE.TargetMatter:
                Camera.ReleaseFollowMatter();
                break;
        }
    }

    /// <summary>Takes control of the camera. Also determines whether to mirror the camera offsets, which are defined for a unit that faces right.</summary>
    private void AcquireCamera(CameraFollowType type)
    {
        if (!m_Data.isNotMainActorEffective)
            ownerDirection = m_Actor.GetFaceDirection();
        else if (Camera is { Type: CameraFollowType.Matter, m_FollowMatter: { } followed })
            ownerDirection = followed.GetFaceDirection();
        Camera.AddFreeReference(type);
    }

    /// <summary>
    /// Replaces the scene with a background. Returns false if the background must stay hidden, because another cast's full-screen effect has priority.
    /// </summary>
    private bool TryReplaceBackground()
    {
        if ((m_Data.isSetBgSp || m_Data.isReplaceScene) && FullScreenEffects.ShouldHideEffects(m_Actor))
            return false;
        Camera.ApplySkillActionBlackScreen(true, m_Data.isSetBgSp, m_Data.resBgSp);
        if (m_Data.isReplaceScene && !string.IsNullOrEmpty(m_Data.resReplaceScene))
            m_ReplaceScene = ResourcesManager.Instance.LoadGameObject(m_Data.resReplaceScene)?.Instantiate(null);
        m_ReplaceScene?.WorldPosition = m_Actor.GetPosition().vector3;
        return true;
    }

    private bool TryFocusCameraOnPosition()
    {
        if (m_Data.targetPos is not [var x, var y, var z])
        {
            LogConfigError();
            return false;
        }
        var grid = m_Actor.CurScene.BlockData;
        Camera.SetFollowPosition(new Vec3(x, y, z) + new FVector3(grid.GetCenterX(), 0, grid.GetCenterZ()).vector3, true);
        return true;
    }

    private bool TryFollowUnitWithCamera()
    {
        if (FindCameraTarget() is not { } unit)
            return false;
        Camera.SetFollowMatter(unit, true);
        return true;
    }

    private BattleUnit? FindCameraTarget()
    {
        var (id, kind) = (m_Data.followMatterConfigId, m_Data.monsterType);
        switch (m_Data.followMatterType)
        {
            case CAMERA_FOLLOW_MATTER_TYPE.Destructable when id > 0:
                return m_Actor.CurScene.GetAllDestructible().Find(thing => thing.IsAlive() && thing.Config.id == id);
            case CAMERA_FOLLOW_MATTER_TYPE.Monster when id != 0 || kind != MONSTER_TYPE.None:
                return m_Actor.CurScene.GetAllMonster().Find(monster =>
                    monster.IsAlive() && (id == 0 || monster.monsterData.config.id == id) && (kind == MONSTER_TYPE.None || monster.monsterType == kind));
            default:
                LogConfigError();
                return null;
        }
    }
}

public sealed class SkillActionScreenEffectData(SkillActionScreenEffectItem item) : ISkillActionData
{
    public readonly bool isNotMainActorEffective = item.isNotMainActorEffective;
    public readonly SCREEN_EFFECT_TYPE type = item.screenEffectType;
    /// <summary>The camera offset for each frame, relative to the previous frame.</summary>
    public readonly float[]?[] offset = item.offset;
    public readonly float cameraHeight = item.cameraHeight;
    public readonly float cameraDistance = item.cameraDistance;
    public readonly float cameraAngle = item.cameraAngle;
    public readonly float cameraFOV = item.cameraFOV;
    public readonly float[] targetPos = item.targetPos;
    public readonly CAMERA_FOLLOW_MATTER_TYPE followMatterType = item.followMatterType;
    public readonly MONSTER_TYPE monsterType = item.monsterType;
    /// <summary>The config id of the monster or destructible object that the camera follows. 0 means any monster of the type monsterType.</summary>
    public readonly int followMatterConfigId = item.followMatterConfigId;
    public readonly bool isSetBgSp = item.isSetBgSp;
    public readonly string? resBgSp = item.resBgSp;
    public readonly bool isReplaceScene = item.isReplaceScene;
    public readonly string? resReplaceScene = item.resReplaceScene;

    internal override void CollectPreloads(in PreloadCollector list)
    {
        list.Add(PRELOAD_RES_TYPE.Sprite, isSetBgSp ? resBgSp : null);
        list.Add(PRELOAD_RES_TYPE.Model, isReplaceScene ? resReplaceScene : null);
    }
}
