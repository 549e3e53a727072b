namespace Frameward.App;

public partial class GameMain : Component
{
}
