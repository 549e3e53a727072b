namespace Frameward.Game.Update;

public static partial class Zlib
{
}

public static partial class ZipExtractor
{
}
