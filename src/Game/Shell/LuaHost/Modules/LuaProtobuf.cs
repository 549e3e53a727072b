using System.Collections;
using System.Reflection;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Lua;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>
/// Implements the Lua module "pb" with encode(name, table) and decode(name, bytes) for the compiled message types. Map fields are not supported.
/// </summary>
internal static class LuaProtobuf
{
    public static void OpenProtobuf(this LuaRuntime lua, Assembly protocol)
    {
        // Created on first use, because reading all message descriptors takes long and most runs do not need them.
        var messages = new Lazy<Dictionary<string, MessageDescriptor>>(() => protocol.GetExportedTypes()
            .Where(type => type is { IsClass: true, IsNested: false } && type.IsAssignableTo(typeof(IMessage)))
            .ToDictionary(type => type.Name, type => ((IMessage)Activator.CreateInstance(type)!).Descriptor));
        lua.Find("package.loaded").Read<LuaTable>()["pb"] = new LuaTable
        {
            ["encode"] = LuaRuntime.CreateFunction("encode",
                call => lua.ToLua(ToMessage(lua, call.GetArgument<LuaTable>(1), GetDescriptor(call)).ToByteArray())),
            ["decode"] = LuaRuntime.CreateFunction("decode", call => ToLua(lua, GetDescriptor(call).Parser.ParseFrom(lua.Read<byte[]>(call.GetArgument(1))))),
        };

        MessageDescriptor GetDescriptor(LuaFunctionExecutionContext call) => messages.Value[call.GetArgument<string>(0)];
    }

    private static LuaValue ToLua(LuaRuntime lua, object? value)
    {
        if (value is ByteString bytes)
            return lua.ToLua(bytes.ToByteArray());
        if (value is IList items)
            return lua.ToTable<LuaValue>([.. items.Cast<object>().Select(item => ToLua(lua, item))]);
        if (value is not IMessage message)
            return lua.ToLua(value);
        var table = new LuaTable(0, 0);
        foreach (var field in message.Descriptor.Fields.InDeclarationOrder())
            table[field.Name] = ToLua(lua, field.Accessor.GetValue(message));
        return table;
    }

    private static IMessage ToMessage(LuaRuntime lua, LuaTable table, MessageDescriptor descriptor)
    {
        System.Runtime.CompilerServices.RuntimeHelpers.EnsureSufficientExecutionStack();
        var message = descriptor.Parser.ParseFrom(ByteString.Empty);
        foreach (var (key, value) in table)
        {
            var field = descriptor.FindFieldByName(key.ToString()) ?? throw new MissingFieldException(descriptor.Name, key.ToString());
            var type = descriptor.ClrType.GetProperty(field.PropertyName)!.PropertyType;
            if (!field.IsRepeated)
                field.Accessor.SetValue(message, ReadItem(value, type));
            else
                foreach (var item in value.Read<LuaTable>())
                    ((IList)field.Accessor.GetValue(message)).Add(ReadItem(item.Value, type.GenericTypeArguments[0]));

            object? ReadItem(LuaValue item, Type itemType) => field.FieldType switch
            {
                FieldType.Message => ToMessage(lua, item.Read<LuaTable>(), field.MessageType),
                FieldType.Bytes => ByteString.CopyFrom(lua.Read<byte[]>(item)),
                _ => lua.ToObject(item, itemType),
            };
        }
        return message;
    }
}
