namespace Frameward.Presentation;

public partial class BattleUIOrnament : IBattleUIOrnament
{
}
