/*
 * Takes effects from the object pools, restarts them and gives them back. The public SpawnEffect
 * overloads decide whether an effect may appear and how long it lives, then lead to the private
 * Spawn, which fetches, parents and restarts it. Unless the caller controls its life, Spawn also
 * starts a timer whose callback calls Release. Release undoes the per-use state before the object
 * returns to its pool, so the next use starts without an old timer or id. SpawnInfo, a component
 * on the pooled object itself, ties the timer and the spawn id to that object.
 */
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.Pools;

namespace Frameward.Presentation;

/// <summary>Spawns pooled effects and returns them to their pools when they end.</summary>
public sealed class EffectManager : Singleton<EffectManager>, IEffectManager
{
    private const int LoopingLifetimeMs = 5000, NonParticleLifetimeMs = 1000;

    private readonly Dictionary<int, SceneObject> _effectsBySpawnId = [];
    private int _lastSpawnId;

    /// <summary>
    /// Scratch lists that are refilled by each GetAll call, so their contents hold only until the
    /// next call that uses the same list.
    /// </summary>
    private readonly List<EffectInstance> _effectInstanceBuffer = [];
    private readonly List<AnimationPlayer> _animationPlayerBuffer = [];
    private readonly List<QualityShared> _qualityDependentPartBuffer = [];

    /// <summary>
    /// While set, Release moves each effect and its children back to the Default layer. Dispose
    /// switches it off again.
    /// </summary>
    public bool IsRecoveryResetEffLayer { get; set; }

    private static GameObjectPools Pools => GameObjectPools.Instance;

    /// <summary>
    /// Forcing skips only the quality setting; an effect of an unseen ally stays hidden even then.
    /// With controlLife the caller must release the effect.
    /// </summary>
    public SceneObject? SpawnEffect(int entityId, string name, bool controlLife, bool isForceShow) =>
        (isForceShow || BattleQualitySetting.EffQualityEnable(entityId)) && !IsHiddenHeroCampUnit(entityId)
            ? Spawn(name, null, controlLife ? null : 0, BattleQualitySetting.EffQualityLevel(entityId))
            : null;

    /// <summary>
    /// Zero or a negative lifetime means the effect's own duration here, whereas the overload with
    /// a parent and a lifetime spawns nothing below 1.
    /// </summary>
    public SceneObject? SpawnEffect(int entityId, string name, int lifeMs) =>
        BattleQualitySetting.EffQualityEnable(entityId) && !IsHiddenHeroCampUnit(entityId)
            ? Spawn(name, null, Math.Max(lifeMs, 0), BattleQualitySetting.EffQualityLevel(entityId))
            : null;

    /// <summary>
    /// Stricter than the overloads without a position: a unit of any camp outside the visible layer
    /// suppresses the effect, not just an ally. An entity id without a unit does not.
    /// </summary>
    public SceneObject? SpawnEffect(int entityId, string name, Vec3 position, bool controlLife)
    {
        if (!BattleQualitySetting.EffQualityEnable(entityId) || FindUnit(entityId) is { } unit && !BattleUiHelper.IsInVisibleLayer(unit))
            return null;
        var effect = SpawnEffect(name, controlLife, BattleQualitySetting.EffQualityLevel(entityId));
        effect?.WorldPosition = position;
        return effect;
    }

    public SceneObject? SpawnEffect(string name, bool controlLife, int effQualityLevel) => SpawnEffect(name, null, controlLife, effQualityLevel);

    public SceneObject? SpawnEffect(string name, SceneObject? parent, bool controlLife, int effQualityLevel) =>
        Spawn(name, parent, controlLife ? null : 0, effQualityLevel);

    public SceneObject? SpawnEffect(string name, SceneObject? parent, int lifetime, int effQualityLevel) =>
        lifetime < 1 ? null : Spawn(name, parent, lifetime, effQualityLevel);

    /// <summary>
    /// Ids are handed out on first request, start at 1 and stay the same until the effect is
    /// released.
    /// </summary>
    public int GetSpawnId(SceneObject effect)
    {
        var info = effect.GetOrAdd<SpawnInfo>();
        if (info.SpawnId == 0)
            _effectsBySpawnId[info.SpawnId = ++_lastSpawnId] = effect;
        return info.SpawnId;
    }

    /// <summary>
    /// An unknown or already released id yields null, which the other overload ignores.
    /// </summary>
    public void Release(int spawnId) => Release(_effectsBySpawnId.GetValueOrDefault(spawnId));

    public void Release(SceneObject? effect)
    {
        if (effect == null || Pools.Get(effect.Id) == null)
            return;
        if (effect.Get<SpawnInfo>() is { } info)
        {
            // The timer is named after the object, not the use. Left running, it would release the
            // object in the middle of its next use.
            BTimerManager.Instance.Destroy(info.TimerName);
            _effectsBySpawnId.Remove(info.SpawnId);
            // Cleared after the dictionary entry is removed, since the removal needs the old id.
            // The next use then gets a fresh id, and an old one can't reach it.
            info.SpawnId = 0;
        }
        effect.Get<FollowMove>()?.FollowTarget = null;
        effect.Get<SkillEffectFlag>()?.isGenFromSkill = false;
        if (IsRecoveryResetEffLayer)
            effect.SetLayer(Layers.GetOrAddIndex("Default"), includeChildren: true);
        Pools.Release(effect);
    }

    public void FlipEffect(SceneObject? effect, bool isChangeScale)
    {
        if (!effect.Exists())
            return;
        // Inactive children are included, so parts that are switched on later follow the mirrored
        // scale as well.
        effect.GetAll(_effectInstanceBuffer, includeChildren: true, includeInactive: true);
        foreach (var particles in _effectInstanceBuffer)
            particles.ScaleWithParents = true;
        // Mirrors along X by changing the sign, so a second call turns the effect back.
        if (isChangeScale)
            effect.Scale = new Vec3(-effect.Scale.X, effect.Scale.Y, effect.Scale.Z);
    }

    public void SpawnPreEffects(string name, int count = 2) => Pools.PopulatePool(PoolType.Effect, name, count);

    /// <summary>
    /// The id counter is not reset, so ids given out earlier are not handed out again for new
    /// effects.
    /// </summary>
    public void Dispose()
    {
        Pools.ReleaseType(PoolType.Effect);
        _effectsBySpawnId.Clear();
        IsRecoveryResetEffLayer = false;
    }

    private static BattleUnit? FindUnit(int entityId) => BattleUiHelper.Scene?.GetUnit<BattleUnit>(entityId);

    /// <summary>Returns whether a unit is an ally that the local player cannot see.</summary>
    private static bool IsHiddenHeroCampUnit(int entityId) => FindUnit(entityId) is { Camp: UNIT_CAMP.Hero } unit && !BattleUiHelper.IsInVisibleLayer(unit);

    /// <param name="lifeMs">Lifetime in ms, 0 for the effect's own lifetime, or null if the caller releases the effect.</param>
    private SceneObject? Spawn(string name, SceneObject? parent, int? lifeMs, int quality)
    {
        if (string.IsNullOrEmpty(name) || Pools.Get(PoolType.Effect, name) is not { } effect)
            return null;
        effect.SetParent(parent);
        // Runs even when the caller controls the lifetime, because a pooled effect must be
        // restarted in any case; only the returned duration is then unused.
        int defaultLifetimeMs = RestartEffectAndGetLifetimeMs(effect, quality);
        if (lifeMs is { } lifetimeMs)
        {
            var info = effect.GetOrAdd<SpawnInfo>();
            // For an effect that lasts 800 ms, a lifetime of 0 sets the timer to 800 and a
            // lifetime of 300 sets it to 300.
            BTimerManager.Instance.AddRealTimer(info.TimerName, lifetimeMs == 0 ? defaultLifetimeMs : lifetimeMs, info.ReleaseCallback);
        }
        return effect;
    }

    /// <summary>Restarts an effect from the beginning. Returns its duration in ms.</summary>
    private int RestartEffectAndGetLifetimeMs(SceneObject effect, int quality)
    {
        var player = effect.GetOrAdd<EffectPlayer>();
        player.SetSpeed(1);
        player.Play();

        effect.GetAll(_qualityDependentPartBuffer, includeChildren: true, includeInactive: true);
        // These parts receive the player's setting unchanged, while the particles below get the
        // inverted level.
        foreach (var part in _qualityDependentPartBuffer)
            part.ApplyQualityLevel(quality);
        effect.GetAll(_animationPlayerBuffer, includeChildren: true, includeInactive: true);
        foreach (var clip in _animationPlayerBuffer)
            clip.Play();

        // In the player's settings, 0 is the highest quality. In effects, a higher level means higher quality.
        int maxLengthMs = 0, level = quality < 1 ? int.MaxValue : Math.Max(0, EffectPart.HighestQualityLevel - quality);
        // Quality 0 or less gives the largest integer as level, quality 1 gives one below
        // HighestQualityLevel, and poorer settings go down to 0 at the lowest.
        bool isLooping = false;
        effect.GetAll(_effectInstanceBuffer, includeChildren: true, includeInactive: true);
        foreach (var particles in _effectInstanceBuffer)
        {
            if (particles.QualityLevel != level)
                particles.QualityLevel = level;
            particles.Restart();
            maxLengthMs = Math.Max(maxLengthMs, particles.LengthMs);
            isLooping |= particles.IsLooping;
        }
        // Particle parts of 800 and 1200 ms give 1200; if either loops, the result is 5000. An
        // effect without particle parts gets 1000 ms, however long its animations are. The count
        // test relies on the buffer holding only this effect's parts.
        return isLooping ? LoopingLifetimeMs : _effectInstanceBuffer.Count == 0 ? NonParticleLifetimeMs : maxLengthMs;
    }

    /// <summary>Stores the spawn id of an effect, and avoids allocating a new timer name and callback each time a pooled effect is reused.</summary>
    private sealed class SpawnInfo : Component
    {
        /// <summary>0 until the id is requested.</summary>
        public int SpawnId { get; set; }

        public string TimerName => field ??= "Effect_" + SceneObject.Id;

        /// <summary>
        /// Built once per object and kept with it through later uses, like the timer name.
        /// </summary>
        public TimerManagerHandler ReleaseCallback => field ??= () => Instance.Release(SceneObject);
    }
}
