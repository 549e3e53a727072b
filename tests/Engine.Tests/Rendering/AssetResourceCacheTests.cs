/*
 * Checks when a cache drops the resource it made for an asset: after the asset is garbage
 * collected, on an explicit unload and on clearing, with _unloaded recording what the unload
 * callback receives.
 */
using System.Runtime.CompilerServices;

namespace Frameward.Engine.Tests.Rendering;

public class AssetResourceCacheTests
{
    private readonly List<string> _unloaded = [];
    private readonly AssetResourceCache<TextAsset, string> _cache;

    /// <summary>
    /// A new string is a distinct instance, so Same and NotSame can tell a cached resource from a
    /// recreated one.
    /// </summary>
    public AssetResourceCacheTests() => _cache = new(asset => new string(asset.Text), _unloaded.Add);

    [Fact]
    public void ResourceOfUnusedAssetIsUnloaded()
    {
        var used = new TextAsset("used"u8.ToArray());
        string resource = _cache.Get(used);
        CreateResourceForUnusedAsset();
        GC.Collect();

        _cache.Get(new TextAsset("next"u8.ToArray()));

        Assert.Equal(["unused"], _unloaded);
        Assert.Same(resource, _cache.Get(used));
    }

    [Fact]
    public void ResourceIsRecreatedAfterUnloading()
    {
        TextAsset first = new("first"u8.ToArray()), second = new("second"u8.ToArray());
        string resource = _cache.Get(first);
        _cache.Get(second);
        _cache.Unload(first);
        Assert.Equal(["first"], _unloaded);
        Assert.NotSame(resource, _cache.Get(first));
        _cache.Clear();
        Assert.Equal(["first", "second", "first"], _unloaded);
    }

    /// <summary>
    /// Without inlining, the asset's reference stays out of the caller's frame, where it could keep
    /// the asset alive through GC.Collect.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private void CreateResourceForUnusedAsset() => _cache.Get(new TextAsset("unused"u8.ToArray()));
}
