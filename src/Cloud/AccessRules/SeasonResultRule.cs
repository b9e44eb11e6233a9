namespace Trillium.Cloud;

/// <summary>Entries of closed seasons, which everybody can read.</summary>
sealed class SeasonResultRule : AccessRule
{
    public override Document GetView(Caller caller, Document document) => document.Exists ? GetViews(caller, [document]).Single() : document;

    public override IEnumerable<Document> GetViews(Caller caller, IReadOnlyList<Document> documents) =>
        documents.Zip(RankNames.AddTo(caller.Store, documents), (document, fields) => new Document(document.Path, fields, document.Version));
}
