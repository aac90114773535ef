using System.Reflection;
using System.Runtime.Loader;
using System.Runtime.Serialization;
using Corvel.FormatterCompiler;
using MessagePack;

// Compiles the formatters of an assembly's data contracts. What the assembly refers to lies in the folders.
if (args is not [var source, var output, var folders])
{
    Console.Error.WriteLine("formatters ASSEMBLY OUTPUT FOLDER;FOLDER;..");
    return 1;
}
AssemblyLoadContext.Default.Resolving += AotMessagePackCompiler.CreateAssemblyResolver(folders.Split(';'));
var assembly = AssemblyLoadContext.Default.LoadFromAssemblyPath(Path.GetFullPath(source));
try
{
    var version = assembly.GetName().Version ?? new Version(1, 0);
    AotMessagePackCompiler.CreateAssembly(Path.GetFileName(output), version, DataContracts(assembly), output, false);
    return 0;
}
catch (Exception e)
{
    Console.Error.WriteLine($"{Path.GetFileName(source)} : error FORMATTERS : {e.Message}"); // in the form that the build shows as its own
    return 1;
}

static Type[] DataContracts(Assembly assembly) =>
    [
        .. assembly
            .GetTypes()
            .Where(t => !t.IsAbstract && !t.ContainsGenericParameters && !t.IsNestedPrivate)
            .Where(t => t.IsDefined(typeof(DataContractAttribute), false) || t.IsDefined(typeof(MessagePackObjectAttribute), false))
            .OrderBy(t => t.FullName, StringComparer.Ordinal),
    ];
