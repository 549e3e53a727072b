using Newtonsoft.Json;

namespace Frameward.Game.Shell.Resources;

/// <summary>The table that tells in which bundle each resource lies.</summary>
public class AssetLoadDatas
{
    private readonly Dictionary<string, AssetLoadData> assetLoadDataDic = [];

    /// <summary>Takes the rows of a JSON array. True when there are any.</summary>
    public bool Load(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return false;
        try
        {
            foreach (AssetLoadData? row in JsonConvert.DeserializeObject<List<AssetLoadData?>>(text) ?? [])
            {
                if (row is { ResName: not null, AssetBundleName: not null })
                    assetLoadDataDic[row.ResName] = row;
                else
                    GameLog.LogError("AssetLoadConfig has a row without names.");
            }
        }
        catch (JsonException e)
        {
            GameLog.LogError(e);
        }
        return assetLoadDataDic.Count > 0;
    }

    public AssetLoadData? GetData(string resName) => assetLoadDataDic.GetValueOrDefault(resName);
}

/// <summary>Where one resource lies.</summary>
public class AssetLoadData
{
    /// <summary>Its load path.</summary>
    public string ResName = "";

    public string AssetBundleName = "";
    public string AssetType = "";

    /// <summary>What follows the bare name in the bundle.</summary>
    public string AssetEx = "";
}
