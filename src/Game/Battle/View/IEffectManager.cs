namespace Frameward.Game.Battle.View;

/// <summary>Spawns effects. An effect made with controlLife is ended by its caller, any other ends itself.</summary>
public interface IEffectManager
{
    /// <summary>Effects go back to their default layer when they are released.</summary>
    bool IsRecoveryResetEffLayer { get => false; set { } }

    SceneObject? SpawnEffect(int entityId, string name, bool controlLife, bool isForceShow) => null;
    SceneObject? SpawnEffect(int entityId, string name, int lifeMs) => null;
    SceneObject? SpawnEffect(int entityId, string name, Vec3 position, bool controlLife) => null;
    SceneObject? SpawnEffect(string name, bool controlLife, int effQualityLevel) => null;
    SceneObject? SpawnEffect(string name, SceneObject? parent, bool controlLife, int effQualityLevel) => null;

    /// <summary>A lifetime below 1 releases the effect at once.</summary>
    SceneObject? SpawnEffect(string name, SceneObject? parent, int lifetime, int effQualityLevel) => null;

    void Release(SceneObject? effect) { }
    void Release(int hash) { }
    void FlipEffect(SceneObject? effect, bool isChangeScale) { }
    void SpawnPreEffects(string name, int count = 2) { }
    void Dispose() { }
}
