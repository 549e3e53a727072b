namespace Frameward.Presentation;

public partial class BattleUIManager : Singleton<BattleUIManager>, IBattleUIManager
{
}
