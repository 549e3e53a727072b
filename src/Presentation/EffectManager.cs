namespace Frameward.Presentation;

public partial class EffectManager : Singleton<EffectManager>, IEffectManager
{
}
