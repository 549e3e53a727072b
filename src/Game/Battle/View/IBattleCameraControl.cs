using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Units;
using Frameward.Game.SkillFiles;

namespace Frameward.Game.Battle.View;

/// <summary>The battle camera. Use <see cref="BattleView"/> to change the actor that it follows.</summary>
public interface IBattleCameraControl
{
    Camera? MainCamera => null;
    SceneObject? CameraTransform => null;
    CameraFollowType Type => CameraFollowType.Limit;
    BattleUnit? m_FollowMatter => null;

    void InitData(LevelSceneData sceneData, CameraFollowType type, bool isApply) { }
    void SetActor(BattleActor? actor, bool isApplyTo) { }
    void ChangeFollowTarget(BattleActor? actor) { }
    void DirectSetToActor() { }
    void LateUpdate(int delta) { }
    void SetCameraEnable(bool enable) { }
    /// <summary>Cuts to black, then fades back in over the given time.</summary>
    void PlayBlackScreenTransition(int ms) { }
    void PlayCameraAnimation(string clip, bool once) { }
    /// <summary>Applies the post-processing settings of the given scene layer. Does not show or hide the layer itself.</summary>
    void ApplySceneLayerVisible(LayerSceneTag tag) { }

    void ResetConfigData() { }
    /// <summary>Sets the height of the camera above the floor of the room, in metres.</summary>
    void SetHeight(float height) { }
    void SetDistance(float distance) { }
    void SetAngle(float angle) { }
    void SetFOV(float fov) { }
    void ResetLayerMash() { }

    void AddShakeData(BattleCameraShakeData data) { }
    void RemoveShakeData(string key) { }
    void PauseShakeData(string key) { }
    void ResumeShakeData(string key) { }

    /// <summary>Unused. Sets the default follow type, which applies while no temporary follow type is active.</summary>
    void SetType(CameraFollowType type) { }
    /// <summary>
    /// Temporarily switches to the given follow type, unless an earlier call is still active. Each call must be matched by a call to MinusFreeReference.
    /// </summary>
    void AddFreeReference(CameraFollowType type) { }
    void MinusFreeReference() { }
    void AddPosition(Vec3 offset) { }
    /// <summary>Adds an offset to the camera position in EffectLimit mode. Offsets accumulate until ResetEffectLimitOffset is called.</summary>
    void AddEffectLimitOffset(Vec3 offset) { }
    void ResetEffectLimitOffset() { }
    /// <summary>Makes the camera follow a point instead of the actor. The parameter "first" is unused.</summary>
    void SetFollowPosition(Vec3 position, bool first) { }
    void ReleaseFollowPosition() { }
    /// <summary>Makes the camera follow the given unit until ReleaseFollowMatter is called. The parameter "first" is unused.</summary>
    void SetFollowMatter(BattleUnit unit, bool first) { }
    void ReleaseFollowMatter() { }

    /// <summary>
    /// Replaces the scene behind the units with a black background or, if isSetBgSp is true, with the image resSp. The scene reappears when every call with
    /// isApply = true has been matched by a call with isApply = false.
    /// </summary>
    void ApplySkillActionBlackScreen(bool isApply, bool isSetBgSp, string? resSp) { }
    /// <summary>
    /// Immediately removes the background that was set by ApplySkillActionBlackScreen. If flag is true, also cancels the timer that would remove the background
    /// later.
    /// </summary>
    void ClearSkillActionBlackScreen(bool flag) { }
    void Dispose() { }
}

/// <summary>How the camera moves.</summary>
public enum CameraFollowType
{
    Limit = 1, // stays within the limits of the room
    Free = 5, // stays where it is, unless AddPosition moves it
    EffectLimit = 6, // follows the actor with an additional offset, but stays within the limits of the room
    Matter = 8, // follows a point or a unit
}

/// <summary>The parameters of a camera shake.</summary>
/// <param name="key">The unique key with which the shake can be paused, resumed and removed. Created by <see cref="CreateKey"/>.</param>
public sealed class BattleCameraShakeData(string key, BattleUnit? actor, int dataPriority, ShakeType dataType, float dataDuration,
    Vec2 dataStrength, int dataVibrato, int dataRandomness, bool dataFadeOut, string? dataClip)
{
    private static int _createdKeys;

    public readonly string Key = key;
    public readonly BattleUnit? Actor = actor;
    /// <summary>If several shakes are active, only the shake with the highest priority is applied.</summary>
    public readonly int Priority = dataPriority;
    public readonly ShakeType Type = dataType;
    public readonly float Duration = dataDuration;
    public readonly Vec2 Strength = dataStrength;
    /// <summary>The number of movements per second.</summary>
    public readonly int Frequency = dataVibrato;
    public readonly int Randomness = dataRandomness;
    public readonly bool FadeOut = dataFadeOut;
    public readonly string? Clip = dataClip;

    /// <summary>Returns a unique key for a shake that the unit starts.</summary>
    public static string CreateKey(BattleUnit unit) => $"{BTimerManager.Instance.BTime}{unit.EntityIndex}#{_createdKeys++}";
}
