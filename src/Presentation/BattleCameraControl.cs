namespace Frameward.Presentation;

public partial class BattleCameraControl : IBattleCameraControl
{
}
