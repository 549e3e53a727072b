namespace Frameward.Game.Shell.Resources;

public partial class UIAtlasSettings
{
}

public partial class ShaderEffectProfile
{
}
