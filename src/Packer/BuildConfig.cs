using Frameward.Game.Update;

namespace Frameward.Packer;

/// <summary>A distribution channel, as defined in "BuildConfig.json".</summary>
public class BuildConfig
{
    public string? id, name, channelConfigUrl, channelStaticUrl, scriptDefineSymbols;
    public string? companyName, productName, packageName, abSrcPath, sdkSrcPath, gameVersion, bundleVersion;
    public string? icon, splashImage, logo, keystore, keystorePass, keyaliasName, keyaliasPass, limitSize;
}

/// <summary>The contents of the file "PlatformConfig", which every build of the game includes.</summary>
public class PlatformDesc : GameChannelConfig;
