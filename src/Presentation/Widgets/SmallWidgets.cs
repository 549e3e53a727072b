namespace Frameward.Presentation.Widgets;

public partial class DropdownExpand : Component
{
}

public partial class UIClickEffect : Component
{
}

public partial class QualityShared : Component
{
    public int MaxLevel;

    public void SetLevel(int level) => Object.Active = level <= MaxLevel;
}

public partial class UIParticle : Component
{
}

public partial class UIParticleScale : Component
{
}

public partial class UISkewImage : Component
{
}

public partial class UISpriteAnimation : Component
{
}

public partial class JumpingNumberTextComponent : Component
{
}
