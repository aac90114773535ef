/*
 * Supplies the "ab" parameter, building its escaped text anew at each reading.
 */
using Corvel.Configurations;

namespace Corvel.ABTesting.Configurations;

public sealed class ABTestParameterProvider : IParameterProvider
{
    public string Key => "ab";
    public string Value => ABTest.ParameterUriContent();
}
