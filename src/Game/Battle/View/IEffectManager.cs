namespace Frameward.Game.Battle.View;

/// <summary>
/// Spawns and releases visual effects. If <c>controlLife</c> is set, the caller must release the effect. Otherwise, it is released automatically.
/// </summary>
public interface IEffectManager
{
    /// <summary>Whether effects are reset to their default layer when they are released.</summary>
    bool IsRecoveryResetEffLayer { get => false; set { } }

    SceneObject? SpawnEffect(int entityId, string name, bool controlLife, bool isForceShow) => null;
    SceneObject? SpawnEffect(int entityId, string name, int lifeMs) => null;
    SceneObject? SpawnEffect(int entityId, string name, Vec3 position, bool controlLife) => null;
    SceneObject? SpawnEffect(string name, bool controlLife, int effQualityLevel) => null;
    SceneObject? SpawnEffect(string name, SceneObject? parent, bool controlLife, int effQualityLevel) => null;

    /// <summary>Spawns an effect with the given lifetime in ms. Returns null if the lifetime is less than 1.</summary>
    SceneObject? SpawnEffect(string name, SceneObject? parent, int lifetime, int effQualityLevel) => null;

    void Release(SceneObject? effect) { }
    void Release(int hash) { }
    void FlipEffect(SceneObject? effect, bool isChangeScale) { }
    void SpawnPreEffects(string name, int count = 2) { }
    void Dispose() { }
}
