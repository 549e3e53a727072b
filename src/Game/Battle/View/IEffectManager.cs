namespace Frameward.Game.Battle.View;

/// <summary>
/// Spawns and releases visual effects. If <c>controlLife</c> is set, the caller must release the effect. Otherwise, it is released automatically.
/// </summary>
public interface IEffectManager
{
    /// <summary>Whether effects are moved to the "Default" layer when they are returned to the pool.</summary>
    bool IsRecoveryResetEffLayer { get => false; set { } }

    /// <summary>Spawns an effect without attaching it to the entity. The entity only determines whether the effect is shown, and at what quality.</summary>
    SceneObject? SpawnEffect(int entityId, string name, bool controlLife, bool isForceShow) => null;
    /// <summary>
    /// Spawns an unattached effect that is released after the given time in ms. If the time is 0, the default lifetime of the effect applies.
    /// </summary>
    SceneObject? SpawnEffect(int entityId, string name, int lifeMs) => null;
    SceneObject? SpawnEffect(int entityId, string name, Vec3 position, bool controlLife) => null;
    /// <summary>Spawns an effect at the given quality level. 0 is the highest quality.</summary>
    SceneObject? SpawnEffect(string name, bool controlLife, int effQualityLevel) => null;
    SceneObject? SpawnEffect(string name, SceneObject? parent, bool controlLife, int effQualityLevel) => null;

    /// <summary>Spawns an effect with the given lifetime in ms. Returns null if the lifetime is less than 1.</summary>
    SceneObject? SpawnEffect(string name, SceneObject? parent, int lifetime, int effQualityLevel) => null;

    void Release(SceneObject? effect) { }

    /// <summary>
    /// Returns the id of a spawned effect. Unlike the ids of scene objects, which are reused for later effects, it is different for each effect.
    /// </summary>
    int GetSpawnId(SceneObject effect) => 0;
    /// <summary>Releases the effect with the given spawn id. Does nothing if this effect has already ended.</summary>
    void Release(int spawnId) { }

    /// <summary>
    /// Applies the parent's scale to the effect, so that the effect is mirrored whenever the parent is mirrored. If isChangeScale is true, also flips the
    /// effect's own scale.
    /// </summary>
    void FlipEffect(SceneObject? effect, bool isChangeScale) { }
    void SpawnPreEffects(string name, int count = 2) { }
    void Dispose() { }
}
