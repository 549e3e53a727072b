using Newtonsoft.Json;

namespace Frameward.Game.Shell.Resources;

/// <summary>The asset table, which maps each asset to its bundle.</summary>
public class AssetLoadDatas
{
    private readonly Dictionary<string, AssetLoadData> assetLoadDataDic = [];

    /// <summary>Adds the rows of a JSON array to the table. Returns false if the table is still empty afterwards.</summary>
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
                    GameLog.LogError("AssetLoadConfig has a row without ResName or AssetBundleName.");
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

/// <summary>A row of the asset table.</summary>
public class AssetLoadData
{
    /// <summary>The load path of the asset.</summary>
    public string ResName = "";

    public string AssetBundleName = "";
    public string AssetType = "";

    /// <summary>The file extension of the asset in its bundle, including the dot. May be empty.</summary>
    public string AssetEx = "";
}
