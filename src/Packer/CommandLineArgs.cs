namespace Frameward.Packer;

public partial class CommandLineArgs
{
}
