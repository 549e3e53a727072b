using Newtonsoft.Json;

namespace Frameward.Game.Update;

/// <summary>The built-in file "PlatformConfig": through which channel this game was shipped.</summary>
public class GameChannelConfig
{
    public string? id;
    public string? buildCode;
    public string? gameVersion;

    /// <summary>The root of the resource server; empty for a game that is never updated.</summary>
    public string? channelConfigUrl;

    /// <summary>The site with the channel's privacy policy and user agreement.</summary>
    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)]
    public string? agreementHost;

    /// <summary>For the voice service, where the scripts bring none of their own.</summary>
    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)]
    public string? voiceAppKey, voiceAppSecret;

    /// <summary>Null when there is none, or it cannot be read.</summary>
    public static GameChannelConfig? Load()
    {
        try
        {
            return GameUtil.LoadInternalAsset<TextAsset>("PlatformConfig") is { } file ? JsonConvert.DeserializeObject<GameChannelConfig>(file.Text) : null;
        }
        catch (JsonException e)
        {
            Log.Error("PlatformConfig cannot be read: " + e.Message);
            return null;
        }
    }
}
