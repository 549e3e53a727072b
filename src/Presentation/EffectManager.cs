namespace Frameward.Presentation;

/// <summary>Hands out effects from their pools and takes back those that end by themselves.</summary>
public partial class EffectManager : Singleton<EffectManager>, IEffectManager
{
    private const int LifeWithoutEnd = 5000;

    private static GameObjectPools Pools => GameObjectPools.Instance;

    public SceneObject? SpawnEffect(int entityId, string name, bool controlLife, bool isForceShow) => Spawn(name, null, controlLife, 0);
    public SceneObject? SpawnEffect(int entityId, string name, int lifeMs) => Spawn(name, null, false, lifeMs);

    public SceneObject? SpawnEffect(int entityId, string name, Vec3 position, bool controlLife)
    {
        var effect = Spawn(name, null, controlLife, 0);
        if (effect != null)
            effect.WorldAt = position;
        return effect;
    }

    public SceneObject? SpawnEffect(string name, bool controlLife, int effQualityLevel) => Spawn(name, null, controlLife, 0);
    public SceneObject? SpawnEffect(string name, SceneObject? parent, bool controlLife, int effQualityLevel) => Spawn(name, parent, controlLife, 0);

    public SceneObject? SpawnEffect(string name, SceneObject? parent, int lifetime, int effQualityLevel)
    {
        var effect = Spawn(name, parent, false, Math.Max(lifetime, 1));
        if (lifetime >= 1)
            return effect;
        Release(effect);
        return null;
    }

    public void Release(SceneObject? effect)
    {
        if (effect != null)
            Release(effect.Id);
    }

    public void Release(int hash)
    {
        if (Pools.Get(hash) is not { } effect)
            return;
        BTimerManager.Instance.Destroy(TimerOf(hash));
        Pools.Release(effect);
    }

    public void SpawnPreEffects(string name, int count = 2) => Pools.PopulatePool(PoolType.Effect, name, count);

    public void Dispose() => Pools.ReleaseType(PoolType.Effect);

    /// <param name="lifeMs">0: as long as the effect itself lasts.</param>
    private SceneObject? Spawn(string name, SceneObject? parent, bool controlLife, int lifeMs)
    {
        if (Pools.Get(PoolType.Effect, name) is not { } effect)
            return null;
        effect.SetParent(parent);
        var view = effect.Get<EffectView>();
        view?.Restart();
        if (controlLife)
            return effect;

        if (lifeMs == 0)
            lifeMs = view is { Loops: false } ? view.Ms : LifeWithoutEnd;
        int hash = effect.Id;
        BTimerManager.Instance.AddRealTimer(TimerOf(hash), lifeMs, () => Release(hash));
        return effect;
    }

    private static string TimerOf(int hash) => "Effect_" + hash;
}
