using Newtonsoft.Json;

namespace Frameward.Game.Update;

/// <summary>The contents of the built-in file "PlatformConfig", which describes the store that distributes the game.</summary>
public class GameChannelConfig
{
    public string? id;
    public string? buildCode;
    public string? gameVersion;

    /// <summary>The default URL of the resource server. If it is empty, the game does not check for updates.</summary>
    public string? channelConfigUrl;

    /// <summary>The host of the web pages with the privacy policy and the user agreement.</summary>
    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)]
    public string? agreementHost;

    /// <summary>The default credentials for the voice chat, used if the scripts do not provide any.</summary>
    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)]
    public string? voiceAppKey, voiceAppSecret;

    /// <summary>Loads the configuration. Returns null if the file does not exist or cannot be parsed.</summary>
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
