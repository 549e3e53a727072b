namespace Frameward.Game.Config;

public partial class LanguageConfig
{
}

public partial class LanguagesConfig : ConfigContainer
{
}

public partial class NewFunctionConfig
{
}
