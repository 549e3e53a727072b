/*
 * Creates a resource when its asset is first asked for and returns the same one afterwards. The
 * weak table finds it by asset, while the list keeps it reachable after the asset is gone, so that
 * it can still be unloaded. No finalizer does this: a collected asset's resource stays until a
 * later miss in Get, or Clear.
 */
using System.Runtime.CompilerServices;

namespace Frameward.Engine;

/// <summary>Caches a resource, such as a texture, for each asset.</summary>
/// <remarks>Unloads the resource after the asset has been garbage-collected.</remarks>
public sealed class AssetResourceCache<TAsset, TResource>(Func<TAsset, TResource> create, Action<TResource> unload) where TAsset : Asset
{
    private readonly ConditionalWeakTable<TAsset, Entry> _entriesByAsset = [];
    private readonly List<Entry> _entries = [];

    public TResource Get(TAsset asset)
    {
        if (_entriesByAsset.TryGetValue(asset, out Entry? existing))
            return existing.Resource;
        // Sweeping before create releases dead resources before a new one takes up memory.
        UnloadWhere(static entry => !entry.Asset.TryGetTarget(out _));
        var added = new Entry(new WeakReference<TAsset>(asset), create(asset));
        _entriesByAsset.Add(asset, added);
        _entries.Add(added);
        return added.Resource;
    }

    public void Unload(TAsset asset)
    {
        if (_entriesByAsset.Remove(asset))
            UnloadWhere(entry => entry.Asset.TryGetTarget(out TAsset? other) && other == asset);
    }

    public void Clear()
    {
        _entriesByAsset.Clear();
        UnloadWhere(static _ => true);
    }

    private void UnloadWhere(Predicate<Entry> condition) => _entries.RemoveAll(entry =>
    {
        bool isRemoved = condition(entry);
        if (isRemoved)
            unload(entry.Resource);
        return isRemoved;
    });

    /// <summary>
    /// The reference is weak because _entries holds each entry strongly and would otherwise keep
    /// the asset alive.
    /// </summary>
    private sealed record Entry(WeakReference<TAsset> Asset, TResource Resource);
}
